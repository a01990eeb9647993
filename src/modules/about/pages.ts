import type { Page } from '@/app/pages';

export const aboutPages = {
  about: {
    load: () => import('./pages/index/about.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const faqPages = {
  faq: {
    load: () => import('./pages/index/faq.page'),
    portal: true,
    signedOut: 'too',
    swipeBack: true,
    notification: [],
  },
} satisfies Record<string, Page>;

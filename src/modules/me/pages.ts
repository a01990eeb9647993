import type { Page } from '@/app/pages';

export const mePages = {
  me: { load: () => import('./pages/index/me.page'), swipeBack: true },
} satisfies Record<string, Page>;

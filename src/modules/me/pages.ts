import type { Page } from '@/app/pages';

export const mePages = {
  me: { load: () => import('./pages/index/me.page'), swipeBack: true, notification: [] },
} satisfies Record<string, Page>;

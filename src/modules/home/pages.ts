import type { Page } from '@/app/pages';

export const homePages = {
  'menu-selection': { load: () => import('./pages/menu-selection/menu-selection.page') },
  'tab-page': { load: () => import('./pages/tab-page/tab.page') },
  'home-default': { load: () => import('./pages/default/home-default.page') },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const userUnitPages = {
  'user-unit': { load: () => import('./pages/index/user-unit.page'), portal: true, swipeBack: true, notification: [] },
  'user-unit-view-from-unit': {
    load: () => import('./pages/view-from-unit/user-unit-view-from-unit.page'),
    needs: 'id_unit',
    swipeBack: true,
  },
  'user-unit-view': {
    load: () => import('./pages/view/user-unit-view.page'),
    below: ['user-unit'],
    needs: 'user_unit',
    swipeBack: true,
  },
} satisfies Record<string, Page>;

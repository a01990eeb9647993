import type { Page } from '@/app/pages';

export const selectUserPages = {
  'select-user': { load: () => import('./pages/index/select-user.page'), needs: 'data' },
  'select-user-unit-1': { load: () => import('./pages/index/select-user.page'), needs: 'data' },
} satisfies Record<string, Page>;

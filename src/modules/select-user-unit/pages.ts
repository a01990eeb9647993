import type { Page } from '@/app/pages';

export const selectUserUnitPages = {
  'select-user-unit': { load: () => import('./pages/index/select-user-unit.page') },
} satisfies Record<string, Page>;

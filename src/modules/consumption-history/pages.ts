import type { Page } from '@/app/pages';

export const consumptionHistoryPages = {
  'consumption-history': {
    load: () => import('./pages/index/consumption-history.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
} satisfies Record<string, Page>;

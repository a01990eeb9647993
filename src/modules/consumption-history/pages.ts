import type { Page } from '@/app/pages';

export const consumptionHistoryPages = {
  'consumption-history': { notification: [] },
} satisfies Record<string, Page>;

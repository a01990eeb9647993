import type { Page } from '@/app/pages';

export const billingPages = {
  'billing-view': { below: ['billing'] },
  'billing': { notification: [] },
} satisfies Record<string, Page>;

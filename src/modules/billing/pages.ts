import type { Page } from '@/app/pages';

export const billingPages = {
  'billing-view': {
    load: () => import('./pages/view/billing-view.page'),
    below: ['billing'],
    needs: 'billing',
    swipeBack: true,
  },
  'billing': { load: () => import('./pages/index/billing.page'), portal: true, notification: [], swipeBack: true },
} satisfies Record<string, Page>;

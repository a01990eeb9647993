import type { Page } from '@/app/pages';

export const realEstateUserPages = {
  'real-estate-user-extract-view': {
    load: () => import('./pages/extract-view/real-estate-user-extract-view.page'),
    below: ['real-estate-user', 'real-estate-user-renter'],
    needs: 'extract',
  },
  'real-estate-user': {
    load: () => import('./pages/index/real-estate-user.page'),
    swipeBack: true,
    notification: [],
  },
  'real-estate-user-tenant': {
    load: () => import('./pages/tenant/real-estate-user-tenant.page'),
    below: ['real-estate-user'],
    needs: 'userProperty',
    swipeBack: true,
  },
  'real-estate-user-renter': {
    load: () => import('./pages/renter/real-estate-user-renter.page'),
    below: ['real-estate-user'],
  },
} satisfies Record<string, Page>;

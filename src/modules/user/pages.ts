import type { Page } from '@/app/pages';

export const userPages = {
  'active-temporary': {
    load: () => import('./pages/active-temporary/active-temporary.page'),
    needs: 'user',
  },
  'change-password-modal': {
    load: () => import('./pages/change-password/change-password-modal.page'),
  },
  'pet-form': { load: () => import('./pages/pet-form/pet-form.page') },
  'user-form': { load: () => import('./pages/user-form/user-form.page'), portal: true, below: ['users'] },
  'vehicle-form': { load: () => import('./pages/vehicle-form/vehicle-form.page') },
  'user-update': {
    load: () => import('./pages/user-form/user-form.page'),
    segment: 'user-update/:id_user',
    below: ['users'],
    needs: 'id_user',
  },
  'user-transfer': {
    load: () => import('./pages/user-transfer/user-transfer.page'),
    needs: 'user',
  },
  'user-view': {
    load: () => import('./pages/view/user-view.page'),
    portal: true,
    needs: 'user',
  },
  'users': {
    load: () => import('./pages/users/users.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
} satisfies Record<string, Page>;

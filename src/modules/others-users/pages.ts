import type { Page } from '@/app/pages';

export const othersUsersPages = {
  'users-registrations': {
    load: () => import('./pages/registrations/users-registrations.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'others-users-form': {
    load: () => import('./pages/form/others-users-form.page'),
    below: ['others-users'],
    needs: 'id_unit',
  },
  'others-users': {
    load: () => import('./pages/index/others-users.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
} satisfies Record<string, Page>;

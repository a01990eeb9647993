import type { Page } from '@/app/pages';

export const accessDeviceDashboardPages = {
  'access-device-dashboard': {
    load: () => import('./pages/index/access-device-dashboard.page'),
    swipeBack: true,
    notification: [],
  },
  'access-device-dashboard-view': {
    load: () => import('./pages/view/access-device-dashboard-view.page'),
    below: ['access-device-dashboard'],
    needs: 'request',
  },
  'access-device-dashboard-form': {
    load: () => import('./pages/form/access-device-dashboard-form.page'),
    below: ['access-device-dashboard'],
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const maintenancePages = {
  'maintenance': {
    load: () => import('./pages/index/maintenance.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'maintenance-view': {
    load: () => import('./pages/view/maintenance-view.page'),
    below: ['maintenance'],
    needs: 'maintenance',
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const accessDevicesPages = {
  'access-device-request-form': {
    load: () => import('./pages/form/access-device-request-form.page'),
    portal: true,
    below: ['access-device'],
  },
  'access-device': {
    load: () => import('./pages/index/access-device.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'access-device-request-view': {
    load: () => import('./pages/view/access-device-request-view.page'),
    below: ['access-device'],
    needs: 'accessDeviceRequest',
  },
} satisfies Record<string, Page>;

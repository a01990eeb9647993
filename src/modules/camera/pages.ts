import type { Page } from '@/app/pages';

export const cameraPages = {
  'camera': {
    load: () => import('./pages/index/camera.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'camera-view': {
    load: () => import('./pages/view/camera-view.page'),
    segment: 'camera-view/:id_camera',
    below: ['camera'],
    needs: 'camera',
  },
} satisfies Record<string, Page>;

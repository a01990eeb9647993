import type { Page } from '@/app/pages';

export const productLedGrowthPages = {
  'product-led-growth-share-key': {
    load: () => import('./pages/share-key/share-key.page'),
  },
  'product-led-growth-camera-view': {
    load: () => import('./pages/camera-view/camera-view.page'),
  },
  'product-led-growth-billing': {
    load: () => import('./pages/billing/billing.page'),
  },
  'product-led-growth-camera': {
    load: () => import('./pages/camera/camera.page'),
  },
  'product-led-growth-booking': {
    load: () => import('./pages/booking/booking.page'),
  },
  'product-led-growth-gatekeeper': {
    load: () => import('./pages/gatekeeper/gatekeeper.page'),
  },
  'product-led-growth-keep-in-touch': {
    load: () => import('./pages/keep-in-touch/keep-in-touch.page'),
  },
  'product-led-growth-send-message': {
    load: () => import('./pages/send-message/send-message.page'),
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const packagePages = {
  'package': {
    load: () => import('./pages/index/package.page'),
    portal: true,
    swipeBack: true,
    notification: ['type', 'view_mode'],
  },
  'package-view': {
    load: () => import('./pages/view/package-view.page'),
    below: ['package'],
    needs: 'package',
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const contractPages = {
  'contract': {
    load: () => import('./pages/index/contract.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'contract-view': {
    load: () => import('./pages/view/contract-view.page'),
    below: ['contract'],
    needs: 'contract',
  },
} satisfies Record<string, Page>;

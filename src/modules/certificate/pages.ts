import type { Page } from '@/app/pages';

export const certificatePages = {
  'certificate-form': {
    load: () => import('./pages/form/certificate-form.page'),
    portal: true,
    below: ['certificate'],
  },
  'certificate-view': {
    load: () => import('./pages/view/certificate-view.page'),
    below: ['certificate'],
    needs: 'certificate',
  },
  'certificate': {
    load: () => import('./pages/index/certificate.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
} satisfies Record<string, Page>;

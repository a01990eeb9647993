import type { Page } from '@/app/pages';

export const documentPages = {
  'category-form': { load: () => import('./pages/category/category-form.page') },
  'document-form': {},
  'document-divisions': {},
  'document-residents': {},
  'document-information-modal': {
    load: () => import('./pages/information/document-information-modal.page'),
    below: ['document'],
    needs: 'document',
  },
  'document-list-view': {
    load: () => import('./pages/list/document-list-view.page'),
    below: ['document'],
    needs: 'document_type',
    swipeBack: true,
  },
  'document-view': {
    load: () => import('./pages/view/document-view.page'),
    below: ['document'],
    needs: 'document',
    swipeBack: true,
  },
  'document': { load: () => import('./pages/index/document.page'), portal: true, swipeBack: true, notification: [] },
  'document-upload-form': {},
} satisfies Record<string, Page>;

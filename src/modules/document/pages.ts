import type { Page } from '@/app/pages';

export const documentPages = {
  'category-form': { load: () => import('./pages/category/category-form.page'), portal: true, below: ['document'] },
  'document-form': {
    load: () => import('./pages/form/document-form.page'),
    portal: true,
    below: ['document'],
    notification: [],
  },
  'document-divisions': {
    load: () => import('./pages/divisions/document-divisions.page'),
    portal: true,
    below: ['document'],
  },
  'document-residents': {
    load: () => import('./pages/residents/document-residents.page'),
    portal: true,
    below: ['document'],
  },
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
  'document-upload-form': {
    load: () => import('./pages/upload/document-upload-form.page'),
    portal: true,
    below: ['document'],
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const documentPages = {
  'category-form': {},
  'document-form': {},
  'document-divisions': {},
  'document-residents': {},
  'document-information-modal': {},
  'document-list-view': { below: ['document'] },
  'document-view': { below: ['document'] },
  'document': { notification: [] },
  'document-upload-form': {},
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const drawingPages = {
  'drawing-form': {},
  'drawing': { notification: [] },
  'drawing-view': {},
} satisfies Record<string, Page>;

/*
 * Maps page names to pages that are imported only when loaded, with their navigation settings.
 * Using satisfies checks each entry against Page and still keeps the exact names as keys.
 */
import type { Page } from '@/app/pages';

export const drawingPages = {
  'drawing-form': { load: () => import('./pages/form/drawing-form.page'), below: ['drawing'], portal: true },
  'drawing-participants': {
    load: () => import('./pages/participants/drawing-participants.page'),
    needs: 'options',
    below: ['drawing'],
  },
  'drawing': { load: () => import('./pages/index/drawing.page'), notification: [], portal: true, swipeBack: true },
  'drawing-view': {
    load: () => import('./pages/view/drawing-view.page'),
    below: ['drawing'],
    needs: 'drawing',
    portal: true,
  },
} satisfies Record<string, Page>;

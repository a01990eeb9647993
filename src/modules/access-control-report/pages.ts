/*
 * Registers the two report pages by name; their code is imported when load is called, not at
 * startup.
 */
import type { Page } from '@/app/pages';

export const accessControlReportPages = {
  'access-control-report-view': { load: () => import('./pages/view/access-control-report-view.page'), needs: 'filter' },
  'access-control-report-index': {
    load: () => import('./pages/index/access-control-report-index.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const reportPages = {
  'report': { load: () => import('./pages/index/report.page'), portal: true, notification: [] },
  'report-view': { load: () => import('./pages/view/report-view.page') },
} satisfies Record<string, Page>;

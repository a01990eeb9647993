import type { Page } from '@/app/pages';

export const financialSummaryPages = {
  'digital-accountability-approve-modal': {},
  'digital-accountability-modal': {},
  'financial-summary-digital-accountability': {},
  'financial-summary': {
    load: () => import('./pages/index/financial-summary.page'),
    portal: true,
    swipeBack: true,
  },
  'financial-summary-overdue-collection': {},
  'financial-summary-overdue': {},
  'financial-summary-overdue-unit': {},
  'financial-summary-predict-view': {},
  'financial-summary-report': {},
  'financial-summary-report-finance-position': {},
  'division-account': {},
  'financial-summary-predict': {},
  'financial-summary-revenue-expenses': {},
  'financial-summary-group-view': {
    load: () => import('./pages/group-view/financial-summary-group-view.page'),
    below: ['financial-summary'],
    needs: 'data',
    portal: true,
    swipeBack: true,
  },
} satisfies Record<string, Page>;

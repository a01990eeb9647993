/*
 * Maps the name of each page of this module to the way it is loaded and the conditions it is
 * opened under. The names are those that navigation calls use, as in
 * `nav.modal('digital-accountability-modal', …)`. Every `load` is a dynamic import, so a page's
 * code is fetched when it is called for and not with this table.
 */
import type { Page } from '@/app/pages';

/**
 * `satisfies` at the end checks each entry against `Page` and still keeps the exact keys and
 * values in the type, which an annotation would widen to any string.
 */
export const financialSummaryPages = {
  'digital-accountability-approve-modal': {
    // `needs` has the name of the page's required input, `folder`, which the caller passes as `{
    // folder }`. Renaming one means renaming the other.
    load: () => import('./pages/digital-accountability/digital-accountability-approve-modal.page'),
    needs: 'folder',
    below: ['financial-summary'],
    portal: true,
  },
  'digital-accountability-modal': {
    load: () => import('./pages/digital-accountability/digital-accountability-modal.page'),
    needs: 'folder',
    below: ['financial-summary'],
    portal: true,
  },
  'financial-summary-digital-accountability': {
    // This page and the two modals it opens build their addresses with `idPortal()!`, so they
    // count on a portal having been chosen.
    load: () => import('./pages/digital-accountability/financial-summary-digital-accountability.page'),
    below: ['financial-summary'],
    portal: true,
    notification: [],
  },
  'financial-summary': {
    // The other entries name this key in `below`, so it cannot be renamed alone.
    load: () => import('./pages/index/financial-summary.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'financial-summary-overdue-collection': {
    load: () => import('./pages/overdue/collection/financial-summary-overdue-collection.page'),
    needs: 'billing',
    below: ['financial-summary'],
    swipeBack: true,
  },
  'financial-summary-overdue': {
    load: () => import('./pages/overdue/financial-summary-overdue.page'),
    portal: true,
    below: ['financial-summary'],
    swipeBack: true,
    notification: [],
  },
  'financial-summary-overdue-unit': {
    // Entries with `needs` have no `notification` in this table; those that have one can do
    // without anything handed to them.
    load: () => import('./pages/overdue/unit/financial-summary-overdue-unit.page'),
    needs: 'unit',
    portal: true,
    below: ['financial-summary'],
    swipeBack: true,
  },
  'financial-summary-predict-view': {
    load: () => import('./pages/predict/view/financial-summary-predict-view.page'),
    needs: 'data',
    below: ['financial-summary'],
    swipeBack: true,
  },
  'financial-summary-report': {
    load: () => import('./pages/report/financial-summary-report.page'),
    portal: true,
    below: ['financial-summary'],
    swipeBack: true,
    notification: [],
  },
  'financial-summary-report-finance-position': {
    load: () => import('./pages/report/finance-position/finance-position.page'),
    portal: true,
    below: ['financial-summary'],
    notification: [],
  },
  'division-account': {
    load: () => import('./pages/select/division-account/division-account.page'),
    needs: 'divisions',
    below: ['financial-summary'],
  },
  'financial-summary-predict': {
    load: () => import('./pages/predict/financial-summary-predict.page'),
    portal: true,
    below: ['financial-summary'],
    swipeBack: true,
    notification: [],
  },
  'financial-summary-revenue-expenses': {
    load: () => import('./pages/revenue-expenses/revenue-expenses.page'),
    portal: true,
    below: ['financial-summary'],
    swipeBack: true,
    notification: [],
  },
  'financial-summary-group-view': {
    load: () => import('./pages/group-view/financial-summary-group-view.page'),
    below: ['financial-summary'],
    needs: 'data',
    portal: true,
    swipeBack: true,
  },
} satisfies Record<string, Page>;

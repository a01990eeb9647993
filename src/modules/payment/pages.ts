/*
 * Maps the names of the payment pages to their settings and to an import that fetches a page's
 * code only when `load` is called. Every entry but `payment` itself names `payment` in `below`.
 */
import type { Page } from '@/app/pages';

/**
 * `satisfies` checks the entries yet keeps their exact names in the type, which an annotation as
 * Record would widen to string.
 */
export const paymentPages = {
  'payment': { load: () => import('./pages/index/payment.page'), portal: true, swipeBack: true, notification: [] },
  'paybox-form': {
    load: () => import('./pages/paybox-form/paybox-form.page'),
    portal: true,
    below: ['payment'],
  },
  'paybox': { load: () => import('./pages/paybox/paybox.page'), portal: true, below: ['payment'], notification: [] },
  'select-supplier': {
    load: () => import('./pages/select-supplier/select-supplier.page'),
    portal: true,
    below: ['payment'],
  },
  'paybox-view': {
    load: () => import('./pages/paybox-view/paybox-view.page'),
    below: ['payment'],
    needs: 'resource',
  },
  'payment-approval-history': {
    // Matches the required input of that page, which `showHistory` fills under the same name.
    load: () => import('./pages/approval-history/payment-approval-history.page'),
    below: ['payment'],
    needs: 'payment',
  },
  'payment-approval': {
    load: () => import('./pages/approval/payment-approval.page'),
    portal: true,
    below: ['payment'],
    swipeBack: true,
    notification: [],
  },
} satisfies Record<string, Page>;

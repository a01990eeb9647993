/*
 * Ties the names of the insurance pages to the code that draws them. Each `load` is a function
 * around `import()`, so a page's code is fetched when the page is first wanted and not with this
 * table.
 */
import type { Page } from '@/app/pages';

/**
 * `satisfies` checks each entry against `Page` but keeps the exact names as the type's keys, which
 * an annotation with `Record<string, Page>` would widen to `string`.
 */
export const insurancePages = {
  'insurance-buy': { load: () => import('./pages/buy/insurance-buy.page'), below: ['insurance'] },
  'insurance-polices': { load: () => import('./pages/policies/insurance-polices.page'), below: ['insurance'] },
  'insurance-polices-view': {
    load: () => import('./pages/policies/view/insurance-polices-view.page'),
    below: ['insurance'],
  },
  'insurance-request-booking': {
    load: () => import('./pages/request/booking/insurance-request-booking.page'),
    below: ['insurance'],
  },
  'insurance-request': {
    load: () => import('./pages/request/insurance-request.page'),
    below: ['insurance'],
    swipeBack: true,
  },
  'insurance': { load: () => import('./pages/index/insurance.page'), notification: [], swipeBack: true },
  'insurance-request-track': {
    load: () => import('./pages/request/track/insurance-request-track.page'),
    below: ['insurance'],
    swipeBack: true,
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const paymentPages = {
  'payment': { notification: [] },
  'paybox-form': {},
  'paybox': {},
  'select-supplier': {},
  'paybox-view': {},
  'payment-approval-history': {},
  'payment-approval': {},
} satisfies Record<string, Page>;

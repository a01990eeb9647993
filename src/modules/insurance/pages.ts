import type { Page } from '@/app/pages';

export const insurancePages = {
  'insurance-buy': {},
  'insurance-polices': {},
  'insurance-polices-view': {},
  'insurance-request-booking': {},
  'insurance-request': {},
  'insurance': {},
  'insurance-request-track': {},
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const contractPages = {
  'contract': { notification: [] },
  'contract-view': { below: ['contract'] },
} satisfies Record<string, Page>;

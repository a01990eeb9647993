import type { Page } from '@/app/pages';

export const certificatePages = {
  'certificate-form': {},
  'certificate-view': {},
  'certificate': { notification: [] },
} satisfies Record<string, Page>;

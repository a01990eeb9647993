import type { Page } from '@/app/pages';

export const maintenancePages = {
  'maintenance': { notification: [] },
  'maintenance-view': { below: ['maintenance'] },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const personnelDepartmentPages = {
  'personnel-department-employees': {},
  'personnel-department': {},
  'personnel-department-report': {},
} satisfies Record<string, Page>;

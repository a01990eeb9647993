/*
 * Registers the pages of the personnel department with their lazy imports. The employee list and
 * the report both name the index page as the one below them, and the report also declares a need
 * of its own.
 */
import type { Page } from '@/app/pages';

export const personnelDepartmentPages = {
  'personnel-department-employees': {
    load: () => import('./pages/employees/personnel-department-employees.page'),
    portal: true,
    below: ['personnel-department'],
    swipeBack: true,
  },
  'personnel-department': {
    load: () => import('./pages/index/personnel-department.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'personnel-department-report': {
    load: () => import('./pages/report/personnel-department-report.page'),
    portal: true,
    below: ['personnel-department'],
    needs: 'report',
  },
} satisfies Record<string, Page>;

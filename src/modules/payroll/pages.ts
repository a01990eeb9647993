/*
 * Lists the payroll pages by name, each with a lazy import; satisfies checks the entries while
 * keeping their exact keys.
 */
import type { Page } from '@/app/pages';

export const payrollPages = {
  'payroll': { load: () => import('./pages/index/payroll.page'), notification: [] },
  'leave-of-absence': {
    load: () => import('./pages/leave-of-absence/leave-of-absence.page'),
    below: ['payroll'],
    portal: true,
  },
  'payslip': { load: () => import('./pages/payslip/payslip.page'), below: ['payroll'], portal: true },
} satisfies Record<string, Page>;

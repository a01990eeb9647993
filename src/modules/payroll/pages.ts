import type { Page } from '@/app/pages';

export const payrollPages = {
  'payroll': { notification: [] },
  'leave-of-absence': {},
  'payslip': {},
} satisfies Record<string, Page>;

import { formatDate } from '@/app/format';
import { capitalize } from '@/app/texts';

/** An account of the budget: what was planned and what came of it, in reais. */
export interface PlannedCarriedOutAccount {
  name: string;
  planned: number;
  carried_out: number;
  accounts?: PlannedCarriedOutAccount[];
}

interface PlannedCarriedOutEntry {
  /** "2024-03" or "2024-3". */
  month: string;
  planned?: number;
  carried_out?: number;
  accounts?: PlannedCarriedOutAccount[];
}

interface PlannedCarriedOutBalanceEntry {
  month: string;
  revenue_planned?: number;
  expense_planned?: number;
  revenue_carried_out?: number;
  expense_carried_out?: number;
  accounts?: PlannedCarriedOutAccount[];
}

export interface PlannedCarriedOutReport {
  revenue?: { months?: PlannedCarriedOutEntry[] };
  expense?: { months?: PlannedCarriedOutEntry[] };
  balance?: PlannedCarriedOutBalanceEntry[];
}

export type PredictTab = 'revenue' | 'expense' | 'balance';

/** A month of the budget, seen from one of its sides. */
export interface PredictMonth {
  id: string;
  label: string;
  label_full: string;
  predict: number;
  realized: number;
  diff: number;
  /** Since the first month that is shown. */
  diff_accumulated: number;
  accounts?: PlannedCarriedOutAccount[];
  tab: PredictTab;
}

/** How far the money is from the plan. Above zero is good news: more came in, or less was spent. */
export function diffOf(tab: PredictTab, planned: number, carriedOut: number): number {
  return tab === 'expense' ? less(planned, carriedOut) : less(carriedOut, planned);
}

export function predictMonths(report: PlannedCarriedOutReport | undefined, tab: PredictTab): PredictMonth[] {
  const entries =
    tab === 'balance'
      ? report?.balance?.map(entry => ({
          ...entry,
          planned: less(entry.revenue_planned, entry.expense_planned),
          carried_out: less(entry.revenue_carried_out, entry.expense_carried_out),
        }))
      : report?.[tab]?.months;
  let diff_accumulated = 0;
  return (entries ?? []).map(({ month, planned = 0, carried_out = 0, accounts }) => {
    const day = month.replace(/-(\d)$/, '-0$1') + '-10';
    const diff = diffOf(tab, planned, carried_out);
    diff_accumulated = cents(diff_accumulated + diff);
    return {
      id: month,
      label: formatDate(day, 'MMM YY').toUpperCase(),
      label_full: capitalize(formatDate(day, 'MMMM YYYY')),
      predict: planned,
      realized: carried_out,
      diff,
      diff_accumulated,
      accounts,
      tab,
    };
  });
}

/** Sums of cents are not exact. */
const cents = (amount: number) => Math.round(amount * 100) / 100;

/** Where the platform has no amount yet, it is 0. */
const less = (amount = 0, other = 0) => cents(amount - other);

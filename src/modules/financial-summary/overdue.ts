import { formatMoney, joinTexts, unitLabel } from '@/app/format';
import { t } from '@/app/texts';

/** In reais, as a number or as a text. */
type Amount = number | string | null;

/** What is owed, and what the delay has added to it. */
interface Amounts {
  amount?: Amount;
  amount_principal?: Amount;
  amount_penalty?: Amount;
  amount_monetary_policy?: Amount;
  amount_interest?: Amount;
  amount_with_taxes?: Amount;
}

export interface OverdueReport {
  amounts?: {
    portal_units_overdue?: number;
    portal_total_billings_overdue?: number;
    portal_total_overdue?: Amount;
    portal_total_overdue_with_taxes?: Amount;
  } | null;
  /** How many bills are how old, by the days since they were due: "1-5", "90+". */
  summary?: { days?: Record<string, number> | null } | null;
  units?: OverdueUnit[] | null;
}

/** A unit in arrears. */
export interface OverdueUnit extends Amounts {
  unique_id: string | number;
  name?: string;
  division?: string;
  unit?: string;
  total_billings_overdue?: number;
}

/** One of its bills. */
export interface OverdueBilling extends Amounts {
  due_date?: string;
  billing: string | number;
  billing_serie?: string | null;
  /** What it is made of: asked for when the bill is first opened. */
  general_ledger_transactions?: OverdueLedgerEntry[] | null;
}

export interface OverdueLedgerEntry {
  account?: string;
  history?: string;
  original_value?: Amount;
  value?: Amount;
  penalty?: Amount;
  monetary_policy?: Amount;
  interest?: Amount;
  total_with_taxes?: Amount;
}

/** An amount with its currency. Nothing is shown where nothing is owed: there it is empty. */
export const owed = (amount: Amount | undefined): string => (Number(amount) ? formatMoney(amount, 2, true) : '');

/** "Inadimplência: 32 - Torre Ipê" */
export const overdueTitle = ({ division, unit }: OverdueUnit): string =>
  joinTexts([t('modules.financial-summary.overdue'), unitLabel({ name: unit, division })], ': ');

import type { Flag } from '@/app/flag';
import { isSameId } from '@/app/same-id';

/** A heading of the books with what went through it in one month. */
export interface GeneralLedgerGroup {
  /** The same in every month. */
  id: number | string;
  title: string;
  /** Without one it belongs to both kinds. */
  type?: 'revenue' | 'expense' | '' | null;
  month: number;
  year: number;
  amount_realized: number;
  /** What it consists of, to any depth. */
  groups?: GeneralLedgerGroup[] | null;
}

/** A month of the books as the platform has it. */
export interface GeneralLedgerMonth {
  month: number;
  year: number;
  amount_realized?: { revenue?: number | null; expense?: number | null } | null;
  /** Empty where the platform works out the groups of a month only when they are asked for. */
  groups?: GeneralLedgerGroup[] | null;
}

/** A month as a list shows it. */
export interface BalanceMonth {
  /** "MAR" */
  label: string;
  /** "Março 2026" */
  title: string;
  month: number;
  year: number;
  revenue: number;
  expense: number;
  groups?: GeneralLedgerGroup[] | null;
}

/** A single amount that came in or was paid. */
export interface GeneralLedgerTransaction {
  id_general_ledger_transaction: number | string;
  id_general_ledger_account?: number | string | null;
  date_transaction?: string | null;
  value?: number | null;
  description?: string | null;
  /** There are files, though they may have to be asked for. */
  has_file?: Flag;
  files?: GeneralLedgerTransactionFile[] | null;
}

export interface GeneralLedgerTransactionFile {
  id_general_ledger_transaction_file: number | string;
  id_general_ledger_transaction: number | string;
  id_portal: number | string;
  name: string;
  title?: string | null;
  /** In capitals or not: "pdf", "JPG". */
  extension?: string | null;
  /** Without an address the platform hands the file out when it is asked for. */
  file_url?: string | null;
}

/** The groups and all that they consist of, each followed by its own. */
export const withSubgroups = (groups?: GeneralLedgerGroup[] | null): GeneralLedgerGroup[] =>
  (groups ?? []).flatMap(group => [group, ...withSubgroups(group.groups)]);

/** What went through an account in each month of the year; `all` are the groups of all months. */
export const amountsByMonth = (all: GeneralLedgerGroup[], { id, type }: GeneralLedgerGroup): number[] => {
  const same = all.filter(other => isSameId(other.id, id) && (!type || other.type === type));
  return Array.from({ length: 12 }, (_, i) => same.find(({ month }) => Number(month) === i + 1)?.amount_realized ?? 0);
};

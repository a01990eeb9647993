/** A report on the condominium's money: a page or a paper of the platform. */
export interface FinanceReportLink {
  name: string;
  url?: string | null;
}

/** A part of the condominium that has money of its own. */
export interface LedgerDivision {
  id_division: number | string;
  name: string;
}

/** A report on the condominium's money: a page or a paper of the platform. */
export interface FinanceReportLink {
  name: string;
  url?: string | null;
}

/** A contract of the condominium with a supplier. */
export interface ProviderContract {
  id_provider_contract: number;
  name: string;
  /** The supplier's name. */
  provider: string;
  start: string;
  /** None when it has no end. */
  end?: string | null;
  value?: number | null;
  contract_type?: string;
  payment_type?: string;
  description?: string;
  /** None when it has no attachment. */
  id_file?: number | null;
  /** The attachment holds personal data: whoever opens it is told of the law. */
  show_lgpd_message?: boolean;
}

/** A slip with which a unit pays its share at a bank. */
export interface Billing {
  /** Names the slip when it is sent by e-mail. */
  id_billing_unit: number;
  /** Names the slip's file. */
  id_unit_billing: number;
  id_unit: number;
  full_unit_name: string;
  due_date?: string | null;
  /** The month that it pays. */
  month_reference?: number | string;
  year_reference?: number | string;
  billing_serie?: string | number | null;
  situation: 'opened' | 'overdue' | 'paid' | 'canceled';
  /** It pays a part of a debt that the unit has settled to pay in parts. */
  is_agreement?: boolean;
  /** The digits of the bar code, to be typed or pasted at the bank. */
  digitable_line?: string | null;
  payment_date?: string | null;
  can_download_paid_billing?: boolean;
  /** What the administration has to say about it. */
  annotation?: string | null;
  /** The bank's page that works out the amount of an overdue slip. */
  link_bank?: string | null;
  amount?: number | string | null;
  /** What the amount is made of. */
  analitic?: { history: string; value: number | string }[] | null;
}

export interface BillingConfig {
  has_history?: boolean;
  /** The user may look at the slips of every unit. */
  has_manager_access?: boolean;
}

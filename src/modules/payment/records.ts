/** A payment that the management approves or rejects. */
export interface ApprovalPayment {
  process_number: number | string;
  /** The ledger account. */
  account: string;
  status: 'pending' | 'approved' | 'rejected';
  /** Whether a pending payment waits for this user. */
  canApprove: boolean;
  date_payment: string;
  value: number;
  /** The supplier's name. */
  supply: string;
  description: string;
  documents?: ApprovalPaymentDocument[] | null;
  history?: ApprovalPaymentHistoryEntry[] | null;
}

export interface ApprovalPaymentDocument {
  title: string;
  extension: string;
  id_document: number;
  id_catalog: number;
}

export interface ApprovalPaymentHistoryEntry {
  /** Null when the decision was taken back. */
  approved?: boolean | null;
  commentary?: string | null;
  user?: { name?: string | null } | null;
  created_at: string;
}

/** A document to pay. */
export interface Paybox {
  supplier_name?: string | null;
  value: number | string;
  /** As the platform writes it. */
  due_date?: string | null;
  amount_files?: number | null;
  /** 1 when it is settled. */
  status: number | string;
  /** Those of a document that was just added have no address yet. */
  files?: { original_name: string; url?: string }[] | null;
}

export interface Supplier {
  id_supplier: number;
  name: string;
  cnpj: string;
}

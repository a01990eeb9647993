import { joinTexts, monthNames } from '@/app/format';

/** The accounting papers of one month, as the management publishes them. */
export interface AccountabilityFolder {
  id: number | string;
  id_portal: number;
  /** "01" to "12" */
  month: string;
  year: number | string;
  /** The papers are a file, a page elsewhere, or both. */
  id_file?: number | string | null;
  document_link?: string | null;
  can_comment?: boolean;
  can_approve?: boolean;
}

/** "Outubro 2026" */
export const monthOf = ({ month, year }: AccountabilityFolder): string =>
  joinTexts([monthNames[Number(month) - 1], year], ' ');

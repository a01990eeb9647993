import type { Attachment } from '@/providers/files.provider';

/** Something in the building that is looked after time and again. */
export interface MaintenancePlan {
  id_maintenance: number;
  name?: string;
  next_maintenance?: string | null;
  warranty_end_date?: string | null;
  description?: string | null;
  /** The supplier's name. */
  provider?: string | null;
  files?: Attachment[] | null;
  historic?: MaintenanceHistoryEntry[] | null;
}

export interface MaintenanceHistoryEntry {
  type: 'fulfilled' | 'postponed';
  date: string;
  provider?: string | null;
  value?: number | null;
  description?: string | null;
  files?: Attachment[] | null;
}

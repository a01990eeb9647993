import { joinTexts } from '@/app/format';

/** A letter or parcel that waits for somebody, or has been picked up. */
export interface Package {
  id_package: number;
  sender?: string;
  name?: string;
  receiver?: { name?: string | null; unit?: string | null } | null;
  id_receiver?: number;
  id_unit?: number;
  created_at?: string;
  user_incoming?: string;
  note_incoming?: string;
  delivered_at?: string | null;
  user_delivery?: string;
  note_delivery?: string;
  /** What is shown or typed in to get it. */
  code?: string;
  qrcode?: string;
  photo?: string;
}

/** Kept at the gate, or in a locker of its own. */
export type PackageType = 'package' | 'smart_locker';

/** The addressee with the unit. */
export const receiverOf = ({ receiver }: Package) =>
  joinTexts([receiver?.name, receiver?.unit && `(${receiver.unit})`], ' ');

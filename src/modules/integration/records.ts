import type { VendorRecord } from '@/modules/pairing/pairing-config';

/** A block as an external system knows it. */
export interface VendorDivision extends VendorRecord {
  id_division: number | string;
}

/** A unit as an external system knows it. */
export interface VendorUnit extends VendorRecord {
  id_unit: number | string;
  id_division?: number | string | null;
  /** The name of its block. */
  division?: string | null;
}

/** Somebody in a unit as an external system knows them. */
export interface VendorUserUnit extends VendorRecord {
  id_user_unit: number | string;
}

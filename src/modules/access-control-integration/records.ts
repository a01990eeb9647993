import type { VendorRecord } from '@/modules/pairing/pairing-config';

/** A person as an access-control system knows them. */
export interface VendorPerson extends VendorRecord {
  id_user: number | string;
  /** The first one counts. */
  access_profile?: AccessProfile[] | null;
}

/** What somebody may open in an access-control system: zones at some times, or single doors. */
export interface AccessProfile {
  /** Missing as long as the profile is new. */
  id_access_profile?: string | null;
  unique_id?: string | null;
  name: string;
  active?: boolean;
  zones?: ProfileEntry[] | null;
  devices?: ProfileEntry[] | null;
}

/** A zone or a door of the system. In a profile it also tells whether that opens it, and when. */
export interface ProfileEntry {
  id_zone?: number | string;
  id_device?: number | string;
  name?: string;
  name_device?: string;
  selected?: boolean;
  time_schedule?: TimeSchedule | null;
}

export interface TimeSchedule {
  id_schedule: number | string;
  name: string;
}

import { formatMoney } from '@/app/format';
import { isSameId } from '@/app/same-id';
import type { VisitPrevision } from '@/modules/gatekeeper/records';
import { isSame } from '@/providers/keep-same';

type ReservationType = 'free' | 'all_day' | 'fixed_time' | 'scheduled_times' | 'scheduled_times_per_day';

/** A common area that can be booked. Times are "HH:mm". */
export interface BookingResource {
  id_resource: number;
  id_portal: number;
  name: string;
  description?: string;
  /** Stands below the title field of the form. */
  hint?: string;
  active?: boolean;
  can_book?: boolean;
  area?: number;
  capacity?: number;
  files?: string[];
  fee_information?: Record<string, ReservationFee | null> | (ReservationFee | null)[] | null;
  /** How long before the event a booking can be cancelled: in days ("dia") or else in hours. */
  cancel_limit?: number;
  limit_cancel_measure?: string;
  /** How many hours before the event a booking must be made. */
  schedule_limit?: number;
  /** There is a file with rules, to which the user has to agree. */
  rules?: unknown;
  has_guest_list?: boolean;
  reservation_type: ReservationType;
  /** How long a booking of the type "fixed_time" takes. */
  duration?: string;
  startAvailableTime?: string | null;
  endAvailableTime?: string | null;
  duration_schedule?: ({ start?: string; end?: string } | null)[] | null;
  duration_schedule_per_day?: ({ day?: string; intervals?: { inicio?: string; termino?: string }[] } | null)[] | null;
  /** Above 1 bookings may overlap. */
  number_simultaneous_booking?: number;
  fill_request_reservation?: boolean;
  requester_required?: boolean;
}

export interface Booking {
  id_booking: number;
  id_unit?: number;
  description: string;
  start_date?: string;
  end_date?: string;
  formated_date?: string;
  formated_hour?: string;
  /** See `approvalOf`. */
  authorized?: string | number | boolean | null;
  overdue?: boolean;
  allowGuestList?: boolean;
  owner?: string;
  resource?: { name: string; capacity?: number };
  guest_list?: GuestList | null;
  guest_list_deadline?: string;
  can_edit?: boolean;
  permissions?: { delete?: boolean };
  /** The guests of an approved booking may come in. */
  can_visit_prevision?: boolean;
}

export interface GuestList {
  id_guest_list?: number | null;
  id_booking: number;
  name?: string;
  guests?: Guest[];
  booking?: Booking;
}

export interface Guest {
  id_guest?: number;
  name: string;
  number_companions: number | null;
  phones?: { number: string }[] | null;
  emails?: { address: string }[] | null;
  has_access_key?: boolean;
  /** When the guest came in. From then on the entry stays as it is. */
  entry?: string | null;
  exit?: string | null;
  visit_prevision?: VisitPrevision;
}

/** Where there are none, the platform may send an empty list. */
export const hasRules = ({ rules }: BookingResource) => !!rules && !(Array.isArray(rules) && !rules.length);

/** Whether two records tell of the same guest. Some have no id. */
export const isSameGuest = (one: Guest, other?: Guest) =>
  one.id_guest || other?.id_guest ? isSameId(one.id_guest, other?.id_guest) : isSame(one, other);

/** Whether two records may tell of the same guest, of whom one is new. */
export const isSamePerson = (one: Guest, other: Guest) =>
  one.name === other.name && Number(one.number_companions) === Number(other.number_companions);

/** What a booking costs in some periods. The platform works it all out. */
export interface ReservationFee {
  resourceFee?: {
    incidence?: string;
    start_time?: string;
    end_time?: string;
    billing_form?: string;
    quantity_days?: number | string;
    act_fee?: string;
  }[];
  feeComposition?: { name: string; type?: string; value?: number | string; percentual_value?: number | string }[];
  amount?: number | string;
}

/** What the platform says of a fee: an amount, or words of its own. */
export function feeText(fee: number | string | null | undefined): string {
  const text = String(fee ?? '').trim();
  return text && Number.isFinite(Number(text)) ? formatMoney(text, 2, true) : text;
}

/** Whether the booking holds its time, or waits for a decision. Of some the platform does not say. */
export function approvalOf({ authorized }: Booking): 'approved' | 'awaited' | undefined {
  if (authorized === undefined || authorized === null || authorized === '') return undefined;
  return Number(authorized) === 1 ? 'approved' : 'awaited';
}

export const isApproved = (booking: Booking) => approvalOf(booking) === 'approved';

import { formatMonth } from '@/app/format';
import type { User } from '@/app/records';

/** A user's link to a property that is let. */
export interface RealEstateProperty {
  id_re_user: number;
  /** The tenant rents it, the renter lets it. The platform may come to know others. */
  profile: 'tenant' | 'renter' | null;
  property?: { address: string; neighborhood: string; city: string; state: string } | null;
}

/** What a tenant has to pay for a month. */
export interface RealEstateBilling {
  /** Names the billing's payment slip. */
  real_estate_billing_serie: number | string;
  reference_month?: number | null;
  reference_year?: number | null;
  duedate?: string | null;
  value?: string | number | null;
  /** Until when a bank takes the payment. */
  limit_payment_date?: string | null;
}

/** An owner's monthly statement. */
export interface RealEstateExtract {
  ref_month?: number | null;
  ref_year?: number | null;
  /** An HTML document in ISO 8859-1, as Base64. */
  content?: string | null;
}

/** Whose properties are shown, when they are not the signed-in user's own. */
export interface UserRealEstate {
  user: Pick<User, 'id_user' | 'name'>;
}

/** The month of a statement, which is its name. */
export const monthOf = ({ ref_month, ref_year }: RealEstateExtract) => formatMonth(ref_month, ref_year);

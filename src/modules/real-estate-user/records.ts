import type { User } from '@/app/records';

/** A user's link to a property that is let. */
export interface RealEstateProperty {
  id_re_user: number;
  /** The tenant rents it, the renter lets it. The platform may come to know others. */
  profile: 'tenant' | 'renter' | null;
  property: { address: string; neighborhood: string; city: string; state: string };
}

/** What a tenant has to pay for a month. */
export interface RealEstateBilling {
  /** Names the billing's payment slip. */
  real_estate_billing_serie: number | string;
  reference_month: number;
  reference_year: number;
  duedate?: string | null;
  value?: string | null;
  /** Until when a bank takes the payment. */
  limit_payment_date?: string | null;
}

/** An owner's monthly statement. */
export interface RealEstateExtract {
  ref_month: number;
  ref_year: number;
  /** An HTML document in ISO 8859-1, as Base64. */
  content?: string | null;
}

/** Whose properties are shown, when they are not the signed-in user's own. */
export interface UserRealEstate {
  user: Pick<User, 'id_user' | 'name'>;
}

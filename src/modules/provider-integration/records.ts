import type { Portal } from '@/app/records';

/** A condominium in the system of its maker, and what ties it to one of the platform's portals. */
export interface PortalLink {
  vendor: VendorPortal;
  /** Missing as long as it is not tied. */
  gateway?: PortalGateway | null;
}

interface VendorPortal {
  id_portal: number | string;
  name: string;
  /** Nothing can be done with one that is not. */
  active?: boolean;
}

interface PortalGateway {
  /** The platform's portal. */
  id_gateway: number | string;
  /** Names the installation there. */
  app_token: string;
}

/** What the platform takes for the portal of a new installation, whose `id_portal` it reads elsewhere. */
export const emptyPortal = {
  id_portal: null,
  name: '',
  doc_cnpj: '',
  phone: '',
  address: '',
  address_number: '',
  address_complement: '',
  address_neighborhood: '',
  address_city: '',
  address_state: '',
  address_zipcode: '',
  email_portal: '',
  billing_due_date: '',
  portal_type: 'Condomínio',
  active: true,
  provider: { id_provider: null, name: '', activities: [] },
  plans: [],
  divisions: [],
  key: '',
  cameras: [],
  application_portal_installed: false,
};

/** A portal of the platform, as a maker tells it from others of the same name. */
export interface PlatformPortal extends Portal {
  doc_cnpj?: string | null;
  address?: string | null;
  address_number?: string | null;
  address_complement?: string | null;
  address_neighborhood?: string | null;
  address_city?: string | null;
  address_zipcode?: string | null;
}

/** A condominium that waits for keys, or has got some. */
export interface AccessDevicePortalSummary {
  id_portal: number;
  portal_name: string;
  quantity: number;
  /** When the next one is due. */
  deadline?: string;
}

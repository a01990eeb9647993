/** A request for a key or a tag, made for a resident or for a person whom residents have authorised. */
export interface AccessDeviceRequest {
  id_request: number;
  request: string;
  id_user?: number | null;
  user?: { name: string } | null;
  id_visit_prevision?: number | null;
  visit_prevision?: { visitor: string } | null;
  /** The kind of holder in words. */
  tipo_usuario?: string;
  unit?: { name: string; division?: string };
  type?: AccessDeviceType;
  /** On which days and hours it will be used. */
  complement?: string;
  status: 'requested' | 'sent' | (string & {});
  status_label?: string;
  deadline?: string;
  denial_reason?: string | null;
  delivery_note?: string | null;
}

export interface AccessDeviceType {
  id_type: number;
  name: string;
}

/** For whom the key is. */
export const holderOf = ({ user, visit_prevision }: AccessDeviceRequest) => user?.name ?? visit_prevision?.visitor;

import { type Flag, isSet } from '@/app/flag';
import { joinTexts } from '@/app/format';
import type { Portal } from '@/app/records';
import { findText } from '@/app/texts';

/** A door, a gate or a reader of the portal's access control. */
export interface AccessControlDevice {
  /** Its number on its access server. Another server may use the same one. */
  id_device: number | string;
  id_server?: number | string;
  id_zone?: number | string | null;
  id_portal?: number | string;
  /** Tells it from every other one, where the platform gives it. */
  unique_id?: string;
  name_device: string;
  /** What the access server calls it. */
  name_original?: string;
  /** Its place among the doors, where the portal has given it one. */
  order?: number | string | null;
  /** "open" or "closed", in any letter case. */
  state?: string;
  /** The portal does not show it to residents. */
  invisible?: Flag;
}

/** Those that the portal shows to its residents. */
export const shownDoors = (doors: AccessControlDevice[]) => doors.filter(({ invisible }) => !isSet(invisible));

/** Another access server may use the same number. Without a server a door may have null there, or nothing at all. */
export const isSameDoor = (one: AccessControlDevice, other: AccessControlDevice) =>
  one.unique_id && other.unique_id
    ? one.unique_id === other.unique_id
    : [one.id_server, one.id_device].join('_') === [other.id_server, other.id_device].join('_');

/** The doors with one as it is now: they may have been loaded anew meanwhile. */
export const putDoor = (doors?: AccessControlDevice[], door?: AccessControlDevice) =>
  doors?.map(one => (door && isSameDoor(one, door) ? door : one));

/** What a door is called, also where it has no name in the app. */
export const doorName = ({ name_device, name_original, id_device }: AccessControlDevice) =>
  name_device || name_original || String(id_device);

/** A door as the access server reports it after somebody has tried to open it. */
export interface DeviceOpenReply extends Partial<AccessControlDevice> {
  /** "unlocked", "locked" or "unauthorized_entry", in any letter case. */
  event?: string;
}

/** The codes of the doors, each by its door's ids. */
export interface DeviceQrCodes {
  qr_code?: Record<string, string> | null;
  qr_code_out?: Record<string, string> | null;
}

/** A code that readers accept for a short time. */
export interface DynamicQrCode {
  key: string;
  refresh_seconds: number;
}

/** An entrance, with the radius in metres in which people count as being there. */
export interface PerimeterPoint {
  lat: number;
  lng: number;
  radius: number;
}

/** How the pages look that guests open with their link. */
interface LookAndFeel {
  name?: string;
  app_name?: string;
  logo?: string;
  logo_app?: string;
  primary_color?: string;
  secondary_color?: string;
}

/** One of the ways in which an invitation opens doors. */
export interface AccessKey {
  type: 'Chave Virtual' | 'QR Code' | 'QR Code Dinâmico' | 'QR Code Inverso' | 'Acesso Facial' | 'Senha';
  /** What a "QR Code" says. */
  key?: string;
  link?: string;
  date_start?: string | null;
  date_end?: string | null;
  look_and_feel?: LookAndFeel | null;
}

/** Whether the user looks after the portal's access control, and enrols others. */
export function managesAccess({ is_manager, permissions }: Portal): boolean {
  return !!is_manager || !!permissions?.portal_access_control_manager;
}

/** A tag, card or remote control that opens doors. */
export interface Credential {
  id: number;
  code: string | number | null;
  cardType: number;
}

export const describeCredential = ({ code, cardType }: Credential) =>
  joinTexts([code, findText(`modules.access-key.tag.kinds.${cardType}`)]);

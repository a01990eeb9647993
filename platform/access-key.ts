// The doors, their codes and readers.
import { randomUUID } from 'node:crypto';
import { memberOf, portalOf, refusal, type Api, type Call } from './api.ts';
import type { Data, Platform } from './platform.ts';

/** A door, gate or reader of a portal's access control. */
interface Door extends Hardware {
  id_device: number;
  id_server: number;
  id_portal: number;
  /** What the access server calls it, and what the portal does. */
  name_original: string;
  name_device: string;
  /** A door may lie in no zone. */
  id_zone: number | null;
  name_zone: string | null;
  /** Its place among the doors, as the portal has entered it. */
  order?: string;
  /** The portal does not show it to residents. */
  invisible: boolean;
  /** When it was last opened. */
  opened: number;
}

interface Hardware {
  /** What happens when somebody tries to open it. */
  lock: 'works' | 'jammed' | 'staff only';
  /** Takes fingerprints. */
  fingerprints: boolean;
  /** What the QR codes say that hang at the door: outside, and inside. */
  codes: string[];
}

type Row = [
  id_server: number,
  id_device: number,
  name: string,
  id_zone: number | null,
  more?: Partial<Hardware & Pick<Door, 'invisible' | 'opened'>>,
];

/** By `id_zone`. */
const zones: Record<number, string> = { 1: 'Entrada', 2: 'Torres', 3: 'Serviço' };

const doors: Record<number, Row[]> = {
  1: [
    [1, 12, 'Portão de pedestres', 1, { fingerprints: true, codes: ['acacias-pedestres'] }],
    [1, 13, 'Garagem - entrada', 1, { codes: ['acacias-garagem'] }],
    [1, 14, 'Garagem - saída', 1, { opened: Infinity }],
    [2, 12, 'Hall da Torre Ipê', 2, { fingerprints: true }],
    [2, 15, 'Hall da Torre Jacarandá', 2, { lock: 'jammed', codes: ['acacias-jacaranda'] }],
    [2, 16, 'Academia', null, { lock: 'staff only', codes: ['acacias-academia'] }],
    [2, 17, 'Casa de máquinas', 3, { invisible: true }],
  ],
  2: [
    [1, 1, 'Portão da garagem', 1],
    [1, 2, 'Porta social', 1],
    [1, 3, 'Elevador de serviço', 3],
  ],
  3: [
    [1, 12, 'Portaria da Alameda', 1, { fingerprints: true, codes: ['manacas-portaria'] }],
    [1, 13, 'Portão social', 1],
  ],
};

export const data = (): Door[] =>
  Object.entries(doors).flatMap(([id_portal, rows]) =>
    rows.map(([id_server, id_device, name_device, id_zone, more]) => ({
      id_portal: Number(id_portal),
      id_server,
      id_device,
      name_original: name_device,
      name_device,
      id_zone,
      name_zone: zones[id_zone ?? 0] ?? null,
      lock: 'works',
      fingerprints: false,
      codes: [],
      invisible: false,
      opened: 0,
      ...structuredClone(more),
    })),
  );

/** The door as the API hands it out. It falls shut ten seconds after it was opened. */
export function deviceRecord({ lock: _, fingerprints: __, codes: ___, opened, ...door }: Door) {
  const open = Date.now() - opened < 10_000;
  return {
    ...door,
    unique_id: `${door.id_portal}_${door.id_server}_${door.id_device}`,
    name_server: `Controladora ${door.id_server}`,
    id_ambient: null,
    name_ambient: null,
    version: null,
    state: open ? 'open' : 'closed',
    event: open ? 'unlocked' : 'locked',
  };
}

/** Refuses those who don't manage the portal. */
export function requireManager(c: Call, id_portal?: number): void {
  if (memberOf(c, id_portal).role !== 'manager') throw refusal(403, 'Você não gerencia o controle de acesso.');
}

/** The door that a device record names, as the app sends it back. */
export function findDoor(data: Data, id_portal: number, device?: { id_server?: unknown; id_device?: unknown }): Door {
  const found = data.accessKey.find(
    door =>
      door.id_portal === id_portal &&
      door.id_server === Number(device?.id_server) &&
      door.id_device === Number(device?.id_device),
  );
  if (!found) throw refusal(404, 'Dispositivo não encontrado.');
  return found;
}

/** The door at which a code hangs. */
export function findDoorByCode(data: Data, id_portal: number, code = ''): Door {
  const found = data.accessKey.find(door => door.id_portal === id_portal && door.codes.includes(code));
  if (!found) throw refusal(404, 'Este QR Code não pertence a nenhuma porta deste condomínio.');
  return found;
}

/** Tries to open a door, and tells what the access server reports. */
export function openDoor(door: Door, isStaff = false) {
  if (door.lock === 'staff only' && !isStaff) return { ...deviceRecord(door), event: 'unauthorized_entry' };
  if (door.lock !== 'jammed') door.opened = Math.max(door.opened, Date.now());
  return deviceRecord(door);
}

/** A code for the readers at the doors. */
export const dynamicCode = () => ({ key: randomUUID(), refresh_seconds: 30 });

export function routes(api: Api, { data }: Platform) {
  api.get('/access-control/user/devices', c => {
    const { id_portal } = portalOf(c);
    const place = ({ order }: Door) => Number(order || Infinity);
    const doors = data.accessKey.filter(door => door.id_portal === id_portal);
    return c.json(doors.sort((a, b) => (place(a) < place(b) ? -1 : Number(place(a) > place(b)))).map(deviceRecord));
  });
  api.get('/access-control/user/devices/fingerprint', c => {
    const { id_portal } = portalOf(c);
    return c.json(data.accessKey.filter(door => door.id_portal === id_portal && door.fingerprints).map(deviceRecord));
  });
  api.post('/access-control/user/device/open', async c => {
    const { device, id_portal } = await c.req.json<{ device?: object; id_portal: number }>();
    const { role } = memberOf(c, id_portal);
    return c.json(openDoor(findDoor(data, id_portal, device), role !== 'resident'));
  });
  api.get('/access-control/access-key/:id/qr-code/device', c => {
    const { id_portal } = portalOf(c, Number(c.req.param('id')));
    return c.json(deviceRecord(findDoorByCode(data, id_portal, c.req.query('token'))));
  });
  api.post('/access-control/user/qr-code', c => {
    portalOf(c);
    return c.json(dynamicCode());
  });
}

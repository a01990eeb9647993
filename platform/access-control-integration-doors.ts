// How a portal names, orders and hides its doors, and the codes that it prints and hangs up there.
import { randomUUID } from 'node:crypto';
import { findDoor, requireManager } from './access-key.ts';
import { refusal, type Api, type Call } from './api.ts';
import { installOf } from './applications.ts';
import type { Platform } from './platform.ts';

/** The application of the provider that monitors portals from afar. It counts its doors portal by portal. */
const MONITORING = '00000000000000000000000000000005';

/**
 * One changed setting. The node_key picks a group in the configuration of the installation, key
 * the entry in that group, and value is stored there as it came. The unique_id serves only to find
 * the door.
 */
interface Entry {
  node_key: string;
  key: string;
  value: unknown;
  unique_id?: string;
}

export function routes(api: Api, { data }: Platform) {
  // The manager check comes before any door is handed out. The list is a new array, but its doors
  // are the records of data.accessKey themselves, so a change to one of them is kept.
  function findInstall(c: Call) {
    const install = installOf(c);
    requireManager(c, install.id_portal);
    return { install, doors: data.accessKey.filter(({ id_portal }) => id_portal === install.id_portal) };
  }
  // Ids that are null drop out with their separator: 4, null and 7 give "4_7".
  const join = (...ids: (number | null)[]) => ids.filter(id => id !== null).join('_');

  api.put('/access-control/update-config/:uuid', async c => {
    const { install, doors } = findInstall(c);
    const { node_key, key, value, unique_id } = await c.req.json<Entry>();
    const door = doors.find(
      ({ id_portal, id_server, id_device }) => join(id_portal, id_server, id_device) === unique_id,
    );
    // This setting chooses how all doors of the portal are named and belongs to none of them, so
    // it needs neither a door nor a matching key.
    const isType = node_key === 'accesskeyAlias' && key === 'type';
    if (!isType) {
      if (!door) throw refusal(404, 'Dispositivo não encontrado.');
      const { id_portal, id_server, id_zone, id_device } = door;
      const isMonitored = install.application.parent.key === MONITORING;
      // Doors of the monitoring provider are keyed by portal and device, all others by server,
      // zone and device. The lookup of names below knows the same two forms.
      if (key !== (isMonitored ? join(id_portal, id_device) : join(id_server, id_zone, id_device)))
        throw refusal(422, 'A chave do dispositivo não confere.');
    }
    // Neither this setting nor the order can arrive without a door, because only accesskeyAlias
    // gets past the check above without one.
    if (node_key === 'invisibleDevice') door!.invisible = value === true;
    if (node_key === 'deviceOrder') {
      // Doors without a position never clash, and a door may be sent its own position again.
      const other = doors.find(found => found !== door && found.order && found.order === value);
      if (other) throw refusal(422, `A posição ${other.order} já é de "${other.name_device}".`);
      door!.order = value as string;
    }

    const { configuration } = install;
    // The group is copied and extended, so its other entries stay. The first entry of a group
    // starts from an empty object.
    configuration[node_key] = { ...(configuration[node_key] as object), [key]: value };
    const names = configuration['accesskeyAlias'] as Record<string, string> | undefined;
    // All names are worked out anew, since a change of the type can affect every door of the
    // portal.
    for (const door of doors) {
      const { id_portal, id_server, id_zone, id_device, name_original, name_zone } = door;
      const name = names?.[join(id_server, id_zone, id_device)] || names?.[join(id_portal, id_device)];
      // The alias wins, then the zone's name if the type asks for it and the zone has one, then
      // the original name. An emptied alias therefore gives the door its former name back.
      door.name_device = name || (names?.['type'] === 'name_zone' && name_zone) || name_original;
    }
    return c.body(null, 204);
  });

  api.get('/access-control/access-key/:uuid/qr-code', c => {
    const { doors } = findInstall(c);
    // Side 0 holds the codes for going in and side 1 those for going out, as the route below
    // writes them. Doors without a code on that side are left out.
    const codes = (side: number) =>
      Object.fromEntries(
        doors
          .filter(door => door.codes[side])
          .map(({ id_server, id_zone, id_device, codes }) => [join(id_server, id_zone, id_device), codes[side]]),
      );
    return c.json({ qr_code: codes(0), qr_code_out: codes(1) });
  });
  api.post('/access-control/access-key/qr-code/:uuid/generate', async c => {
    const { install, doors } = findInstall(c);
    const { device, type, code = randomUUID() } = await c.req.json<{ device: object; type: string; code?: string }>();
    const door = findDoor(data, install.id_portal, device);
    // Both sides of the other doors are searched, because a code must lead to one door. The same
    // door may carry one code on both sides.
    if (doors.some(other => other !== door && other.codes.includes(code)))
      throw refusal(422, 'Este código já é de outra porta.');
    door.codes[type === 'in' ? 0 : 1] = code;
    return c.body(null, 204);
  });
}

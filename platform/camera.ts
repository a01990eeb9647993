// The cameras of the building and the calls from its gate.
import { randomUUID } from 'node:crypto';
import { portalOf, refusal, type Api, type Call } from './api.ts';
import { deviceRecord, findDoor } from './access-key.ts';
import { filmSegment, makePlaylist, takePicture } from './camera-film.ts';
import type { Data, Platform } from './platform.ts';

/**
 * Serves camera records through the portal's routes and pictures, playlists and film segments
 * through public ones. A camera is one mutable record in the platform's data: the start route and
 * the door route change it in place, and later requests read the result. No timer takes a feed
 * from starting to started; its state is worked out from the clock whenever a record or a picture
 * is asked for. The record sent to a client carries the addresses that the public routes answer.
 */
interface Camera {
  id_camera: number;
  id_portal: number;
  name: string;
  type: 'quorvi' | 'connector' | null;
  output_type: 'jpg' | 'hls';
  /**
   * The stored state can lag behind: a feed that has finished starting still says 'starting' here.
   * Read it through `statusOf`.
   */
  status: 'started' | 'paused' | 'starting' | 'error' | 'disabled';
  /** The doors beside it. */
  doors: { id_server: number; id_device: number }[];
  /** Its feed can't be started. */
  broken?: boolean;
  active: '0' | '1';
  /** When a feed that is starting has begun to. */
  began: number;
  /** What its connector wants to hear from whoever asks for a picture. */
  key: string;
}

/** How long a feed takes to start, in milliseconds. */
const START = 2500;

/**
 * `more` is spread last, so whatever a row names replaces the default above it.
 */
const camera = (id_camera: number, name: string, more: Partial<Camera> = {}): Camera => ({
  id_camera,
  id_portal: 1,
  name,
  type: 'quorvi',
  output_type: 'jpg',
  status: 'started',
  doors: [],
  active: '1',
  began: 0,
  key: 'Bearer camera-connector',
  ...more,
});

const door = (id_server: number, id_device: number) => ({ id_server, id_device });

export const data = (): Camera[] => [
  camera(1, 'Portão de pedestres', { doors: [door(1, 12), door(2, 17)] }),
  camera(2, 'Hall da Torre Ipê', { type: 'connector', doors: [door(2, 12)] }),
  camera(3, 'Piscina', { status: 'paused' }),
  camera(4, 'Bicicletário', { type: null }),
  camera(5, 'Salão de festas', { status: 'error', broken: true }),
  camera(6, 'Garagem', { type: null, output_type: 'hls', doors: [door(1, 13), door(1, 14)] }),
  camera(7, 'Playground', { type: null, output_type: 'hls', status: 'paused' }),
  camera(8, 'Elevador de serviço', { type: null, output_type: 'hls', status: 'error', broken: true }),
  camera(9, 'Obra antiga', { active: '0' }),
  camera(10, 'Portaria da Alameda', { id_portal: 3, doors: [door(1, 12)] }),
];

/** The notification of a call from the gate, as the platform sends it to the phones of a flat. */
export const gateCall = (id_portal = 1) => ({
  module: 'voice',
  modal: 'voice-incoming',
  open_in_foreground: true,
  id: randomUUID(),
  id_portal,
  data: { call_token: randomUUID() },
});

/**
 * Only 'starting' depends on time. 2499 ms after `began` it is still 'starting'; from 2500 ms on
 * it is 'started', or 'error' for a broken feed. The result isn't written back, so each reader has
 * to ask again.
 */
function statusOf({ status, began, broken }: Camera) {
  if (status !== 'starting' || Date.now() - began < START) return status;
  return broken ? 'error' : 'started';
}

function cameraRecord(data: Data, camera: Camera) {
  // `broken` and `began` are taken out so that they don't reach the client, and `key` so that it
  // goes out for connectors alone, as `authorization`. `plain` still holds the stored status,
  // which the computed one replaces because it comes later in the record.
  const { id_camera, doors, broken: _, began: __, key, ...plain } = camera;
  const isConnector = camera.type === 'connector';
  const path = `/v1/camera/${id_camera}`;
  const status = statusOf(camera);
  return {
    ...plain,
    id_camera,
    id_feed: id_camera,
    uuid: `feed-${id_camera}`,
    external_id: String(id_camera),
    status,
    error: status === 'error' ? 'Connection refused' : null,
    retries: 0,
    // The type says which of them is shown.
    hls: isConnector ? null : `${path}/stream/live.m3u8`,
    jpg: camera.output_type === 'jpg' && !isConnector ? `${path}/picture` : null,
    ...(isConnector && { url: `${path}/connector`, authorization: key }),
    access_key: doors
      .map(door => deviceRecord(findDoor(data, camera.id_portal, door)))
      .map(device => ({ ...device, state: device.state.toUpperCase(), event: device.event.toUpperCase() })),
    created_at: '2026-02-02T12:00:00+0000',
    updated_at: '2026-02-02T12:00:00+0000',
  };
}

/**
 * An id that isn't a number becomes NaN, which equals no camera, and so ends in the same 404. The
 * portal routes need the camera first, since its `id_portal` is what they hand to `portalOf`.
 */
function findCamera(c: Call): Camera {
  const found = c.var.platform.data.camera.find(({ id_camera }) => id_camera === Number(c.req.param('id')));
  if (!found) throw refusal(404, 'Câmera não encontrada.');
  return found;
}

/** The pictures themselves: whoever has their address sees them. */
export function publicRoutes(api: Api) {
  // Taken once, when the routes are set up, so that successive playlists of all cameras count from
  // the same moment.
  const started = Date.now() - 10_000;
  // Lets through only a feed that is 'started' at this moment; one that is paused, starting or in
  // error gets a 404.
  const running = (c: Call) => {
    const camera = findCamera(c);
    if (statusOf(camera) !== 'started') throw refusal(404, 'A câmera está parada.');
    return camera.id_camera;
  };
  // Pictures and playlists change under an unchanged address, so nothing may be kept by a cache.
  const send = (c: Call, body: Uint8Array<ArrayBuffer> | string, type: string) =>
    c.body(body, 200, { 'Content-Type': type, 'Cache-Control': 'no-store' });

  api.get('/camera/:id/picture', c => send(c, takePicture(running(c)), 'image/jpeg'));
  api.get('/camera/:id/connector', c => {
    // The whole header is compared, the word 'Bearer' included. This comes before `running`, so a
    // wrong key gets 401 even when the camera stands still.
    if (c.req.header('Authorization') !== findCamera(c).key) throw refusal(401, 'Conector: acesso negado.');
    return send(c, takePicture(running(c)), 'image/jpeg');
  });
  api.get('/camera/:id/stream/live.m3u8', c => {
    // Called only for its refusal; the playlist doesn't depend on the camera's id.
    running(c);
    return send(c, makePlaylist(started), 'application/vnd.apple.mpegurl');
  });
  // The playlist's own name fits this pattern too, so keep its route registered before this one.
  // `parseInt` reads the leading digits and ignores the rest: '12.ts' gives 12.
  api.get('/camera/:id/stream/:segment', c =>
    send(c, filmSegment(running(c), parseInt(c.req.param('segment'))), 'video/mp2t'),
  );
}

export function routes(api: Api, { data }: Platform) {
  api.get('/camera', c => {
    const { id_portal } = portalOf(c);
    const active = c.req.query('active');
    // The flag is compared as text, and '0' is a non-empty text: `active=0` lists the inactive
    // cameras, while leaving it out lists both kinds.
    const found = data.camera.filter(camera => camera.id_portal === id_portal && (!active || camera.active === active));
    return found.length ? c.json(found.map(camera => cameraRecord(data, camera))) : c.body(null, 204);
  });
  api.get('/camera/:id', c => {
    const camera = findCamera(c);
    portalOf(c, camera.id_portal);
    return c.json(cameraRecord(data, camera));
  });
  api.get('/camera/:id/start', c => {
    const camera = findCamera(c);
    portalOf(c, camera.id_portal);
    // A feed that is starting is left alone, because a new `began` would make its wait begin
    // again. A broken one may be started, but is back in 'error' after `START`.
    if (!['started', 'starting'].includes(statusOf(camera)))
      Object.assign(camera, { status: 'starting', began: Date.now() });
    return c.body(null, 204);
  });
  api.put('/camera/:id/key', async c => {
    const camera = findCamera(c);
    portalOf(c, camera.id_portal);
    const devices = await c.req.json<{ id_server: number; id_device: number }[]>();
    // Replaces the whole list, so an empty one removes all doors. The new list is complete before
    // it is assigned: if `findDoor` throws, the old doors stay.
    camera.doors = devices.map(device => findDoor(data, camera.id_portal, device));
    return c.body(null, 204);
  });
}

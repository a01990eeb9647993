import { Injectable } from '@angular/core';

const closedState = 'closed';
const lockedEvent = 'locked';
const unlockedEvent = 'unlocked';

const place = { id_portal: '900', name_portal: 'Residencial Exemplo' };

const makeDoor = (server: number, device: number, name_device: string) => ({
  ...place,
  id_server: String(server),
  name_server: `Portaria ${server}`,
  id_ambient: null,
  name_ambient: null,
  id_device: String(device),
  name_device,
  id_zone: '1',
  name_zone: 'Entrada',
  state: closedState,
  event: lockedEvent,
  version: null,
  unique_id: `${place.id_portal}_${server}_${device}`,
});

type Door = ReturnType<typeof makeDoor>;

/** Made-up records with which the app demonstrates access control. Every call makes them anew. */
@Injectable({ providedIn: 'root' })
export class ProductLedGrowthAccessKeyProvider {
  getCamera() {
    const name = 'Portão Garagem';
    const date = '2024-03-01T12:00:00+0000';
    return Promise.resolve({
      id_feed: 1,
      uuid: 'demonstracao',
      status: 'started',
      error: null,
      retries: 0,
      created_at: date,
      updated_at: date,
      hls: null,
      jpg: 'https://example.com/portao.jpg',
      output_type: 'jpg',
      id_camera: 1,
      name,
      id_portal: Number(place.id_portal),
      external_id: '1',
      type: 'quorvi',
      access_key: [
        {
          version: '1.0.0',
          name,
          name_device: name,
          id_ambient: 1,
          id_device: 1,
          state: 'CLOSED',
          event: 'LOCKED',
        },
      ],
      active: '1',
    });
  }

  getDevices(): Promise<Door[]> {
    return Promise.resolve([
      makeDoor(1, 1, 'Portão social'),
      makeDoor(2, 1, 'Hall da torre'),
      makeDoor(2, 2, 'Portão Garagem'),
    ]);
  }

  openDevice<T extends Pick<Door, 'state' | 'event'>>(door: T): Promise<T> {
    return Promise.resolve(Object.assign(door, { state: closedState, event: unlockedEvent }));
  }
}

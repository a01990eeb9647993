import { Injectable } from '@angular/core';

const openState = 'open';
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

function makeVisit() {
  const id_portal = Number(place.id_portal);
  const date = '2024-03-01T12:00:00-0300';
  const home = { id_unit: 1, id_division: 1, division: 'Torre A' };
  const portal = { id_portal, name: place.name_portal, nameWithNeighborhood: `${place.name_portal} (Centro) ` };
  const visit = {
    id_visit_prevision: 1,
    visitor: 'Marina Lopes',
    observation: null,
    showed: null,
    canceled: null,
    created: date,
    id_unit: home.id_unit,
    prevision_start: date,
    prevision_end: null,
    prevision_hour: '12:00',
    hour_prevision_range: null,
    hour_prevision_range_finish: null,
    hour_prevision_range_label: '',
    recurrence: [],
    recurrence_label: '',
    duration: 'Unique',
    documents: { cpf: null, rg: null },
    date_canceled: null,
    notify_arrival: 1,
    has_access_key: 1,
    link_access_key: null,
    unit: {
      ...home,
      name: '101',
      parking_spot: null,
      hobby_box: null,
      administrative: false,
      usersPhoto: [],
      note: null,
      area: null,
      id_portal,
      portal: portal.name,
      responsibles: [],
    },
    responsible: {
      ...home,
      unit: '101',
      id_user_unit: 1,
      id_user: 1,
      name: 'Renato Lopes',
      identification: null,
      photo: 'https://example.com/renato.jpg',
      responsibility: 'Proprietário: Responsável e morador',
      activation_start: date,
      activation_end: null,
    },
    portal: { ...portal, type: 'Condominium', full_address: 'Rua do Exemplo, 100 - Centro', coordinates: [] },
  };
  const key = {
    id_access_key: 1,
    key: null,
    date_start: date,
    date_end: date,
    type: 'Chave Virtual',
    link: '0123456789abcdef0123456789abcdef',
    id_visit_prevision: visit.id_visit_prevision,
    id_portal,
    look_and_feel: {
      name: place.name_portal,
      app_name: place.name_portal,
      primary_color: '#005a9c',
      secondary_color: '#fff',
      logo: 'https://example.com/logo.png',
      logo_app: 'https://example.com/logo-app.png',
    },
    portal: { ...portal, type: 'Condominium' },
    authorized_visitor: structuredClone(visit),
  };
  return { ...visit, access_keys: [key] };
}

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

  /** A visitor with a key. */
  getGatekeeperByLink(): Promise<ReturnType<typeof makeVisit>> {
    return Promise.resolve(makeVisit());
  }

  getGuestDevices(): Promise<Door[]> {
    return Promise.resolve([makeDoor(1, 1, 'Portão social')]);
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

  /** The lock as the door's state has it or, with false, as a tap would leave it. */
  getIconName({ state }: Pick<Door, 'state'>, current = true): string {
    return (state.toLowerCase() === openState) === current ? 'unlock' : 'lock';
  }
}

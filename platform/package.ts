// Parcels and letters at the gate.
import { memberOf, moment, paged, refusal, type Api, type Call } from './api.ts';
import { userUnits } from './members.ts';
import { drawPlace } from './pictures.ts';
import type { Platform } from './platform.ts';

/**
 * A parcel waits at the gate as long as delivered_at is null; both lists and the delivery route
 * test that field alone.
 */
interface Package {
  id_package: number;
  id_portal: number;
  /** Registered at the gate, or by the smart locker. */
  source: 'sistema' | 'integracao';
  sender: string;
  name: string;
  id_receiver: number;
  id_unit: number;
  created_at: string;
  user_incoming: string;
  note_incoming: string;
  delivered_at: string | null;
  user_delivery: string;
  note_delivery: string;
  code: string;
  photo: string;
}

const senders = [
  'Livraria Horizonte',
  'Farmácia Boa Vida',
  'Correios',
  'Mercado Central',
  'Casa & Jardim',
  'Loja do Pé',
];

/**
 * Builds 34 parcels, newest first: parcel i is dated three steps before parcel i - 1, and the
 * first five still wait. Only i = 3 both waits and lies in the locker, so it alone carries a code.
 */
export function data(): Package[] {
  return Array.from({ length: 34 }, (_, i) => {
    const waits = i < 5;
    const inLocker = i % 4 === 3;
    return {
      id_package: 700 + i,
      id_portal: 1,
      source: inLocker ? 'integracao' : 'sistema',
      sender: senders[i % senders.length]!,
      name: i % 3 ? 'Caixa pequena' : 'Envelope registrado',
      id_receiver: i === 1 ? 6 : 1,
      id_unit: 1106,
      created_at: moment(-i * 3, '10:24:00'),
      user_incoming: inLocker ? 'Armário inteligente' : 'João Batista',
      note_incoming: i % 5 ? '' : 'Frágil',
      delivered_at: waits ? null : moment(1 - i * 3, '18:05:40'),
      user_delivery: waits ? '' : 'João Batista',
      note_delivery: '',
      code: waits && inLocker ? '730518' : '',
      photo: i % 2 ? '' : `data:image/svg+xml,${encodeURIComponent(drawPlace(`parcel ${i}`))}`,
    };
  });
}

export function routes(api: Api, { data }: Platform) {
  // Copies the stored parcel and adds its receiver as clients show it. A receiver who is no longer
  // found in the portal yields empty strings instead of an error.
  const record = (parcel: Package) => {
    const home = userUnits(data, parcel.id_portal).find(({ id_user }) => id_user === parcel.id_receiver);
    return { ...parcel, receiver: { name: home?.name ?? '', unit: home ? `${home.unit} - ${home.division}` : '' } };
  };
  // Decides which parcels a caller may see, and both the lists and find go through it. Residents
  // get those addressed to them or to one of their homes; other roles get the whole portal.
  const seen = (c: Call, id_portal?: number) => {
    const { id_user, homes, ...member } = memberOf(c, id_portal);
    return data.packages.filter(
      parcel =>
        parcel.id_portal === member.id_portal &&
        (member.role !== 'resident' ||
          parcel.id_receiver === id_user ||
          homes.some(({ id_unit }) => id_unit === parcel.id_unit)),
    );
  };
  const find = (c: Call, id: number) => {
    const parcel = data.packages.find(({ id_package }) => id_package === id);
    // The parcel's own portal is passed on, so the caller must be a member there. A parcel that is
    // hidden gets the same 404 as one that doesn't exist.
    if (!parcel || !seen(c, parcel.id_portal).includes(parcel)) throw refusal(404, 'Correspondência não encontrada.');
    return parcel;
  };

  for (const [path, delivered] of [
    ['/package/todeliver', false],
    ['/package/delivered', true],
  ] as const) {
    api.get(path, c => {
      const source = c.req.query('source');
      const rows = seen(c).filter(
        parcel => !!parcel.delivered_at === delivered && (!source || parcel.source === source),
      );
      return paged(c, rows.map(record), ({ sender, name }) => `${sender} ${name}`);
    });
  }
  api.patch('/package/deliver', c => {
    const parcel = find(c, Number(c.req.query('id_package')));
    if (parcel.delivered_at) throw refusal(422, 'Esta correspondência já foi entregue.');
    // Changes the stored object in place, which moves the parcel from the todeliver list to the
    // delivered one.
    Object.assign(parcel, { delivered_at: moment(0, '12:00:00'), user_delivery: c.var.user?.name });
    return c.body(null, 204);
  });
  // Must stay below the loop: registered earlier, :id would also catch todeliver and delivered,
  // and Number would turn them into NaN.
  api.get('/package/:id', c => c.json(record(find(c, Number(c.req.param('id'))))));
}

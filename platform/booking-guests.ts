// The guests of a booking.
import { memberOf, moment, refusal, type Api, type Call } from './api.ts';
import { addressOf, addVisit } from './gatekeeper.ts';
import { userUnits } from './members.ts';
import type { Data, Platform } from './platform.ts';

/**
 * Serves both as the stored guest and as what a client sends. New guests arrive without an id and
 * get theirs while the list is saved.
 */
interface Guest {
  id_guest?: number;
  name: string;
  number_companions: number;
  phones?: { number: string }[];
  emails?: { address: string }[];
  has_access_key?: boolean;
  entry?: string | null;
  /** With a key comes a visit that the gate expects. */
  id_visit_prevision?: number;
}

/**
 * A booking has at most one list in use: each lookup takes the first with its `id_booking`, and
 * saving creates one if none is found.
 */
interface GuestList {
  id_guest_list: number;
  id_booking: number;
  id_user: number;
  name: string;
  guests: Guest[];
}

/**
 * Belongs to the fifth row of the bookings' own demo data, 'Treino', whose id is 300 + 4.
 * Reordering those rows would attach these guests to another booking.
 */
export const data = (): GuestList[] => [
  {
    id_guest_list: 1,
    id_booking: 304,
    id_user: 1,
    name: 'Treino',
    guests: [
      {
        id_guest: 1,
        name: 'Caio Ribeiro',
        number_companions: 0,
        phones: [{ number: '(11) 98888-1212' }],
        has_access_key: false,
      },
      { id_guest: 2, name: 'Júlia Prado', number_companions: 2, entry: '2026-01-01T08:00:00-0300' },
    ],
  },
];

/** Forgets the guests of a cancelled booking, whom the gate then expects no longer. */
export function dropGuests({ bookingGuests, gatekeeper }: Data, id_booking: number) {
  // Called when a booking is removed. One without a list needs nothing further.
  const list = bookingGuests.find(found => found.id_booking === id_booking);
  if (!list) return;
  // Takes the list out of the shared array in place. `list` itself stays usable, and its guests
  // are still needed below to find their visits, which remain in the gatekeeper's data with a
  // cancellation date.
  bookingGuests.splice(bookingGuests.indexOf(list), 1);
  for (const visit of gatekeeper)
    if (list.guests.some(({ id_visit_prevision }) => id_visit_prevision === visit.id_visit_prevision))
      visit.date_canceled = moment(0, '12:00:00');
}

export function routes(api: Api, { data }: Platform) {
  // Gives the booking to its owner or to a manager. For others the answer is the same 404 as for a
  // booking that does not exist.
  const bookingOf = (c: Call) => {
    const booking = data.booking.find(({ id_booking }) => id_booking === Number(c.req.param('id')));
    const { id_user, role } = memberOf(c);
    if (!booking || (booking.id_user !== id_user && role !== 'manager')) throw refusal(404, 'Reserva não encontrada.');
    return booking;
  };

  api.get('/booking/:id/guestlist', c => {
    const { id_booking } = bookingOf(c);
    const list = data.bookingGuests.find(found => found.id_booking === id_booking);
    return list ? c.json(list) : c.body(null, 204);
  });
  api.get('/booking/:id/verifyDeadline', c => {
    // The end has no offset, so it is read as local time. The deadline is the end of the booking,
    // not its start.
    if (new Date(bookingOf(c).end_date) < new Date()) throw refusal(422, 'O prazo terminou.');
    return c.body(null, 204);
  });
  api.get('/booking/myGuestList', c => {
    const { id_user } = memberOf(c);
    const lists = data.bookingGuests.filter(list => list.id_user === id_user);
    return lists.length ? c.json(lists) : c.body(null, 204);
  });
  api.post('/booking/:id/saveGuestList', async c => {
    const booking = bookingOf(c);
    const { guests } = await c.req.json<{ guests: Guest[] }>();
    // Checked before anything is changed, so a refused list leaves the stored one as it was. Names
    // made of blanks count as missing.
    if (guests.some(({ name }) => !name?.trim())) throw refusal(422, 'Informe o nome do convidado.');
    let list = data.bookingGuests.find(({ id_booking }) => id_booking === booking.id_booking);
    if (!list) {
      // A first save creates the list under the booking's owner and description, even if a manager
      // sends it.
      const { id_booking, id_user, description: name } = booking;
      list = { id_guest_list: data.bookingGuests.length + 1, id_booking, id_user, name, guests: [] };
      data.bookingGuests.push(list);
    }
    // The highest guest id over all lists, so new ids do not clash with those of other bookings.
    // The 0 keeps the result finite when there are no guests at all.
    const last = Math.max(0, ...data.bookingGuests.flatMap(({ guests }) => guests.map(({ id_guest = 0 }) => id_guest)));
    const { guests: former } = list;
    // The list sent replaces the stored one: guests left out are gone. For those who stay, the
    // fields sent win over the former ones. With `last` at 2, new guests at positions 0 and 2 get
    // ids 3 and 5; positions taken by known guests are skipped.
    list.guests = guests.map((guest, i) => ({
      // A change does not name the visit that the gate expects already.
      ...former.find(({ id_guest }) => id_guest === guest.id_guest),
      ...guest,
      id_guest: guest.id_guest ?? last + i + 1,
    }));
    // Visits are announced for the unit of the booking's owner, whoever saves the list.
    const host = userUnits(data, booking.id_portal).find(({ id_user }) => id_user === booking.id_user);
    // Splits the booking's start for the gate: "2030-05-04 18:00" becomes midnight of that day as
    // `prevision_start` and "18:00" as `prevision_hour`.
    const expectAtGate = ({ name: visitor }: Guest) =>
      addVisit(data, {
        visitor,
        id_portal: booking.id_portal,
        id_user_unit: host!.id_user_unit,
        prevision_start: `${booking.start_date.slice(0, 10)}T00:00:00-0300`,
        prevision_hour: booking.start_date.slice(11),
        has_access_key: true,
      });
    const shown = { authorized: booking.authorized, can_visit_prevision: true };
    // Turns a stored guest into the one shown, and registers the visit on the way. It therefore
    // writes to the data as well as building the answer.
    const invite = (guest: Guest) => {
      const { name: visitor, has_access_key, id_visit_prevision: id } = guest;
      // Without a key no visit is looked for or added, and the invitation has no access keys.
      if (!has_access_key) return { ...guest, visit_prevision: { visitor, access_keys: [] } };
      // Reuses the visit of an earlier save, so that saving again does not announce the same guest
      // twice.
      const visit = data.gatekeeper.find(found => found.id_visit_prevision === id) ?? expectAtGate(guest);
      // Carries a corrected name over to a visit that already existed.
      visit.visitor = visitor;
      // Kept on the stored guest: the next save finds the visit by it, and `dropGuests` cancels by
      // it. It must be set before the guest is copied into the answer.
      guest.id_visit_prevision = visit.id_visit_prevision;
      const access_keys = [{ id_access_key: guest.id_guest, type: 'QR Code' }];
      const access_key_text = `Olá ${visitor}, este é o seu convite para ${booking.description}.\n${addressOf(visit)}`;
      return { ...guest, visit_prevision: { visitor, access_keys, access_key_text } };
    };
    return c.json({ ...list, booking: shown, guests: list.guests.map(invite) });
  });
}

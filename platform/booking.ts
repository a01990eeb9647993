// The bookings of the common areas.
import { memberOf, paged, refusal, type Api, type Call } from './api.ts';
import { dropGuests } from './booking-guests.ts';
import { userUnits, type Member } from './members.ts';
import type { Platform } from './platform.ts';

/**
 * Dates are kept as text with the largest unit first, so comparing the strings compares the times.
 * This holds only while each value keeps the same padded form.
 */
export interface Booking {
  id_booking: number;
  id_resource: number;
  id_portal: number;
  id_user: number;
  id_unit: number;
  description: string;
  /** Local times: "YYYY-MM-DD HH:mm". */
  start_date: string;
  end_date: string;
  /**
   * '1' is confirmed and closes its time to further bookings; '0' waits for a manager's decision.
   */
  authorized: '0' | '1';
}

/** A day from today on: "YYYY-MM-DD". */
const dayOf = (days: number) => {
  // `setDate` carries over month ends in both directions, so adding 5 to the 30th lands in the
  // next month and -6 may land in the previous one. The local parts are used because an ISO string
  // would be in UTC and could show another day.
  const date = new Date();
  date.setDate(date.getDate() + days);
  return `${date.getFullYear()}-${String(date.getMonth() + 1).padStart(2, '0')}-${String(date.getDate()).padStart(2, '0')}`;
};
/**
 * Has the same form as the stored times, cut to the minute, so the two can be compared directly.
 */
const now = () => `${dayOf(0)} ${new Date().toTimeString().slice(0, 5)}`;

/**
 * Days are relative to today, which keeps one booking in the past and the others from today on.
 * Ids follow the row order from 300 to 305, and the demo guest list relies on 304 being 'Treino'.
 */
export function data(): Booking[] {
  const rows: [
    id_resource: number,
    id_user: number,
    description: string,
    days: number,
    from: string,
    to: string,
    authorized: '0' | '1',
  ][] = [
    [51, 1, 'Aniversário da Ana', 9, '18:00', '23:59', '1'],
    [51, 9, 'Almoço da família', 3, '10:00', '16:00', '1'],
    [52, 1, 'Churrasco de domingo', 4, '11:00', '15:00', '0'],
    [52, 10, 'Confraternização', 0, '19:00', '22:00', '1'],
    [53, 1, 'Treino', -6, '08:00', '09:00', '1'],
    [54, 12, 'Mudança', 5, '00:00', '23:59', '1'],
  ];
  return rows.map(([id_resource, id_user, description, days, from, to, authorized], i) => ({
    id_booking: 300 + i,
    id_resource,
    id_portal: 1,
    id_user,
    id_unit: id_user === 1 ? 1106 : 1101,
    description,
    start_date: `${dayOf(days)} ${from}`,
    end_date: `${dayOf(days)} ${to}`,
    authorized,
  }));
}

export function routes(api: Api, { data }: Platform) {
  // Also refuses NaN, which a missing or malformed id turns into, since it equals no id.
  const resourceOf = (id: number) => {
    const resource = data.bookingResources.find(({ id_resource }) => id_resource === id);
    if (!resource) throw refusal(404, 'Espaço não encontrado.');
    return resource;
  };
  // Builds what one member sees of a booking. Rights and `overdue` are worked out anew for each
  // call and never stored, so the same booking looks different to its owner, a neighbour and a
  // manager.
  const record = (booking: Booking, member: Member) => {
    const { name, capacity, has_guest_list } = resourceOf(booking.id_resource);
    const isOwn = booking.id_user === member.id_user;
    const manages = member.role === 'manager';
    // Rearranged for display: "2030-05-04" becomes "04/05/2030".
    const [year, month, day] = booking.start_date.slice(0, 10).split('-');
    const guests = data.bookingGuests.filter(list => list.id_booking === booking.id_booking);
    // A booking that ends in the current minute is not overdue yet.
    const overdue = booking.end_date < now();
    return {
      ...booking,
      formated_date: `${day}/${month}/${year}`,
      formated_hour: `${booking.start_date.slice(11)} às ${booking.end_date.slice(11)}`,
      overdue,
      allowGuestList: !!has_guest_list && (isOwn || manages),
      owner: data.users.find(({ id_user }) => id_user === booking.id_user)?.name,
      resource: { name, capacity },
      guest_list: guests[0] ?? null,
      can_edit: isOwn || manages,
      permissions: { delete: manages },
      can_visit_prevision: true,
    };
  };
  // Finds the booking first, because its portal is what the membership is asked for. It does not
  // check whose booking it is: that is left to `own` or to the route.
  const find = (c: Call) => {
    const booking = data.booking.find(({ id_booking }) => id_booking === Number(c.req.param('id')));
    if (!booking) throw refusal(404, 'Reserva não encontrada.');
    const member = memberOf(c, booking.id_portal);
    return { booking, member, shown: record(booking, member) };
  };
  // For routes that change a booking on its owner's behalf. Managers pass too, as `can_edit`
  // includes them.
  const own = (c: Call) => {
    const found = find(c);
    if (!found.shown.can_edit) throw refusal(403, 'Esta reserva não é sua.');
    return found;
  };
  // Bookings should be removed through here: taking them out of the array alone would leave the
  // guest list behind and its visits expected at the gate. It needs the stored object itself, as
  // `indexOf` compares by identity.
  const remove = (booking: Booking) => {
    data.booking.splice(data.booking.indexOf(booking), 1);
    dropGuests(data, booking.id_booking);
  };

  api.get('/booking', c => {
    const { id_portal } = memberOf(c);
    // Those under access control come all at once.
    const controlled = !!c.req.query('with_access_control');
    const rows = data.bookingResources.filter(
      resource => resource.id_portal === id_portal && (resource.access_control || !controlled),
    );
    // `fee` is taken out of each area and sent as `fee_information` instead. For 250 the amount
    // and the single component are both 250; for 0 the spread adds nothing and the field is
    // missing.
    return paged(
      c,
      rows.map(({ fee, ...resource }) => ({
        ...resource,
        ...(fee && {
          fee_information: {
            1: {
              resourceFee: [
                {
                  incidence: 'Todos os dias',
                  start_time: '00:00',
                  end_time: '23:59',
                  billing_form: 'No boleto do mês seguinte',
                },
              ],
              feeComposition: [{ name: 'Uso do espaço', type: 'por reserva', value: fee, percentual_value: 0 }],
              amount: fee,
            },
          },
        }),
      })),
      undefined,
      controlled ? rows.length : undefined,
    );
  });
  api.get('/booking/mybookings', c => {
    const member = memberOf(c);
    // Managers see all bookings of their portal, others their own. `filter` returns a new array,
    // so sorting the latest start to the front leaves the stored order alone.
    const rows = data.booking
      .filter(
        booking =>
          booking.id_portal === member.id_portal && (member.role === 'manager' || booking.id_user === member.id_user),
      )
      .sort((a, b) => b.start_date.localeCompare(a.start_date));
    return paged(
      c,
      rows.map(booking => record(booking, member)),
    );
  });
  api.get('/booking/units', c => {
    const { id_user, id_portal, role } = memberOf(c);
    // A manager chooses from the homes marked as `responsible` in the portal, anyone else from
    // their own.
    const homes = userUnits(data, id_portal).filter(home =>
      role === 'manager' ? home.responsible : home.id_user === id_user,
    );
    return c.json(homes.map(({ id_unit, unit, division }) => ({ id_unit, name: unit, division, portal: '' })));
  });
  api.get('/booking/getUnityResidents', c => {
    // Searches within the caller's portal, so a unit of another one yields an empty list.
    const people = userUnits(data, memberOf(c).id_portal).filter(
      ({ id_unit }) => id_unit === Number(c.req.query('id_unit')),
    );
    return c.json(people.map(({ id_user, name }) => ({ id_user, name })));
  });
  api.get('/booking/getBookingReservationFee', c => c.json(resourceOf(Number(c.req.query('id_resource'))).fee));

  api.post('/booking/book', async c => {
    const member = memberOf(c);
    const body = await c.req.json<Booking & { terms: boolean; requester: number | '' | null }>();
    // From here on the first failed condition decides the answer, and nothing is stored until all
    // have passed.
    const resource = resourceOf(body.id_resource);
    const { start_date, end_date, id_unit } = body;
    if (!resource.active) throw refusal(422, 'Este espaço não está disponível.');
    if (!id_unit) throw refusal(422, 'Informe a unidade.');
    if (resource.rules && !body.terms) throw refusal(422, 'Aceite as regras de uso.');
    // Compares text. An end equal to the start is refused, but a booking that has already begun is
    // accepted as long as its end is not past.
    if (start_date >= end_date || end_date < now()) throw refusal(422, 'Escolha outro horário.');
    if (resource.requester_required && !body.requester) throw refusal(422, 'Informe o solicitante.');
    // Two bookings collide if each starts before the other ends. Touching is allowed: after one
    // from 10:00 to 16:00, another may start at 16:00, but not at 15:59.
    const others = data.booking.filter(
      other => other.id_resource === body.id_resource && other.start_date < end_date && other.end_date > start_date,
    );
    // A confirmed booking blocks everybody. One that waits blocks only its own author, in the next
    // check, so several people may ask for the same time until a manager decides.
    if (others.some(({ authorized }) => authorized === '1'))
      throw refusal(409, 'Este horário acabou de ser reservado.');
    if (others.some(({ id_user }) => id_user === member.id_user)) throw refusal(409, 'Você já reservou este horário.');
    // Portal and user come from the member, not from the body. The id is one above the highest,
    // 306 after the demo rows. Cutting the times to 16 characters drops any seconds and keeps them
    // comparable.
    const booking: Booking = {
      id_booking: Math.max(...data.booking.map(({ id_booking }) => id_booking)) + 1,
      id_resource: body.id_resource,
      id_portal: member.id_portal,
      id_user: member.id_user,
      id_unit,
      description: body.description || resource.name,
      start_date: start_date.slice(0, 16),
      end_date: end_date.slice(0, 16),
      authorized: member.role === 'manager' ? '1' : '0',
    };
    data.booking.push(booking);
    // Follows the state just stored: a manager's booking is confirmed at once, while others wait.
    const message =
      booking.authorized === '1' ? 'A reserva está confirmada.' : 'A administração vai analisar a sua reserva.';
    return c.json({ booking: record(booking, member), message }, 201);
  });

  api.get('/booking/:id/book', c => c.json(find(c).shown));
  api.get('/booking/:id/rules', c => {
    // The id in this path, as in `busyDays`, is that of an area and not of a booking.
    const { name, rules } = resourceOf(Number(c.req.param('id')));
    if (!rules) throw refusal(404, 'Este espaço não tem regras.');
    return c.json({ url: '/web/regras', type: 'application/pdf', original_name: `Regras - ${name}.pdf` });
  });
  api.get('/booking/:id/busyDays', c => {
    const { id_resource } = resourceOf(Number(c.req.param('id')));
    // Used as the beginning of the date, so "2030-05" selects a month and a missing value selects
    // everything.
    const month = c.req.query('date') ?? '';
    const days = data.booking.filter(
      booking => booking.id_resource === id_resource && booking.start_date.startsWith(month),
    );
    // Each day appears once however many bookings it has. Bookings still waiting count as well,
    // and the day is that of the start.
    return c.json([...new Set(days.map(({ start_date }) => start_date.slice(0, 10)))]);
  });
  api.delete('/booking/:id/cancel', c => {
    const { booking, member } = own(c);
    // Once the start has passed, only a manager can still cancel. In the very minute of the start
    // the owner can too.
    if (booking.start_date < now() && member.role !== 'manager') throw refusal(422, 'Esta reserva já começou.');
    remove(booking);
    return c.body(null, 204);
  });
  api.post('/booking/:id/moderate/:approve', c => {
    const { booking, member } = find(c);
    if (member.role !== 'manager') throw refusal(403, 'Só a administração decide sobre reservas.');
    // Anything but 'true' rejects, and rejecting deletes the booking along with its guests.
    if (c.req.param('approve') === 'true') booking.authorized = '1';
    else remove(booking);
    return c.json({});
  });
  // The digits pattern keeps words such as 'units' from matching. The number is an area's id here,
  // and `date` is again a beginning, so a day or a month will do. No match gives 204 rather than
  // an empty list.
  api.get('/booking/:id{\\d+}', c => {
    const member = memberOf(c);
    const id = Number(c.req.param('id'));
    const rows = data.booking.filter(
      ({ id_resource, start_date }) => id_resource === id && start_date.startsWith(c.req.query('date') ?? ''),
    );
    return rows.length ? c.json(rows.map(booking => record(booking, member))) : c.body(null, 204);
  });
}

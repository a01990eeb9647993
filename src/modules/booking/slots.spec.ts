import dayjs from 'dayjs';
import type { Booking, BookingResource } from './records';
import { findFault, momentsOf, offeredSlots } from './slots';

const monday = dayjs('2026-03-16');
const before = dayjs('2026-03-15T12:00');
const resource = (fields: Partial<BookingResource>): BookingResource => ({
  id_resource: 1,
  id_portal: 1,
  name: 'Salão',
  reservation_type: 'fixed_time',
  ...fields,
});
const booking = (from: string, to: string, authorized = '1') =>
  ({ start_date: `2026-03-16T${from}:00`, end_date: `2026-03-16T${to}:00`, authorized }) as Booking;
const party = { duration: '01:00', startAvailableTime: '08:00', endAvailableTime: '12:00' };

test.each([
  [
    'touching and pending bookings hold nothing, overlapping ones do',
    party,
    [booking('09:00', '10:00'), booking('11:00', '12:00', '0')],
    before,
    '08:00-09:00 10:00-11:00 10:30-11:30 11:00-12:00 11:30-12:00',
  ],
  ['a longer booking around the slot takes it', party, [booking('07:00', '11:30')], before, '11:30-12:00'],
  [
    'a slot that holds a whole booking is taken',
    { ...party, duration: '04:00' },
    [booking('09:00', '09:30')],
    before,
    '09:30-12:00 10:00-12:00 10:30-12:00 11:00-12:00 11:30-12:00',
  ],
  [
    'an evening until midnight is taken, also where its end has the date of its start; no length takes no time',
    { duration: '02:00', startAvailableTime: '18:00', endAvailableTime: '00:00' },
    [booking('21:00', '00:00'), booking('18:00', '18:00')],
    before,
    '18:00-20:00 18:30-20:30 19:00-21:00',
  ],
  [
    'several bookings at a time take nothing',
    { ...party, endAvailableTime: '09:00', number_simultaneous_booking: 2 },
    [booking('08:00', '09:00')],
    before,
    '08:00-09:00 08:30-09:00',
  ],
  ['nothing begins in the past', party, [], dayjs('2026-03-16T10:45'), '11:00-12:00 11:30-12:00'],
  [
    'a window to midnight, from its first minute',
    { duration: '02:00', startAvailableTime: '22:15', endAvailableTime: '00:00' },
    [],
    before,
    '22:30-00:00 23:00-00:00 23:30-00:00',
  ],
  ['half a window offers nothing', { duration: '01:00', startAvailableTime: '08:00' }, [], before, ''],
  [
    'two scheduled times with one start are two choices; one without length is none',
    {
      reservation_type: 'scheduled_times' as const,
      duration_schedule: [
        { start: '08:00', end: '12:00' },
        { start: '08:00', end: '18:00' },
        { start: '09:00', end: '09:00' },
        null,
      ],
    },
    [],
    before,
    '08:00-12:00 08:00-18:00',
  ],
  [
    'the times of the weekday',
    {
      reservation_type: 'scheduled_times_per_day' as const,
      duration_schedule_per_day: [
        {
          day: 'Monday',
          intervals: [
            { inicio: '08:00', termino: '12:00' },
            { inicio: '13:00', termino: '17:00' },
          ],
        },
        { day: 'Tuesday', intervals: [{ inicio: '10:00', termino: '11:00' }] },
      ],
    },
    [booking('13:00', '17:00')],
    before,
    '08:00-12:00',
  ],
])('%s', (_, fields, bookings, now, expected) => {
  const slots = offeredSlots(resource(fields), monday, bookings, now);
  expect(slots.map(({ start, end }) => `${start}-${end}`).join(' ')).toBe(expected);
});

test('an end at midnight lies on the next day', () => {
  const { start, end } = momentsOf({ start: '22:00', end: '00:00' }, monday);
  expect([start, end].map(moment => moment.format('YYYY-MM-DD HH:mm'))).toEqual([
    '2026-03-16 22:00',
    '2026-03-17 00:00',
  ]);
});

test.each([
  ['09:00', '11:00', undefined],
  ['09:00', '09:00', 'order'],
  ['07:30', '09:00', 'window'],
  ['20:00', '23:00', 'window'],
  ['08:00', '09:00', 'past'],
])('a freely chosen time from %s to %s', (start, end, fault) => {
  const hall = resource({ reservation_type: 'free', startAvailableTime: '08:00', endAvailableTime: '22:00' });
  expect(findFault(hall, { start, end }, monday, dayjs('2026-03-16T08:30'))).toBe(fault);
});

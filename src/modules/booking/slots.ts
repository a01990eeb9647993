import dayjs, { type Dayjs } from 'dayjs';
import { toDate } from '@/app/format';
import { type Booking, type BookingResource, isApproved } from './records';

/** A time that can be booked: "HH:mm". An end that is not after its start lies on the next day. */
export interface Slot {
  start: string;
  end: string;
}

const DAY = 24 * 60;
const WEEK = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

/** The times of a day from which the user chooses: those that have not begun and that no approved booking overlaps. */
export function offeredSlots(resource: BookingResource, day: Dayjs, bookings: Booking[], now = dayjs()): Slot[] {
  const taken = (resource.number_simultaneous_booking ?? 0) > 1 ? [] : bookings.filter(isApproved).map(periodOf);
  return slotsOf(resource, day).filter(slot => {
    const { start, end } = momentsOf(slot, day);
    return (
      end.isAfter(start) &&
      !start.isBefore(now) &&
      !taken.some(period => period.start?.isBefore(end) && period.end?.isAfter(start))
    );
  });
}

/** The window of the day in which bookings may lie, in hours and minutes to choose from. */
export function timeChoices({ startAvailableTime, endAvailableTime }: BookingResource) {
  const isLimited = !!(startAvailableTime || endAvailableTime);
  const first = Math.floor(minutesOf(startAvailableTime) / 60);
  const last = Math.floor((minutesOf(endAvailableTime) || DAY) / 60);
  const hours = Array.from({ length: 24 }, (_, hour) => hour);
  return {
    // A window that ends at midnight offers 00:00 as an end.
    hours: hours.filter(hour => (hour >= first && hour <= last) || (last === 24 && hour === 0)),
    minutes: isLimited ? [0, 30] : Array.from({ length: 60 }, (_, minute) => minute),
  };
}

/** What speaks against a time that the user has chosen freely. */
export function findFault(
  resource: BookingResource,
  slot: Slot,
  day: Dayjs,
  now = dayjs(),
): 'order' | 'window' | 'past' | undefined {
  const start = minutesOf(slot.start);
  const end = minutesOf(slot.end) || DAY;
  const closes = minutesOf(resource.endAvailableTime) || DAY;
  if (end <= start) return 'order';
  if (start < minutesOf(resource.startAvailableTime) || end > closes) return 'window';
  return momentsOf(slot, day).start.isBefore(now) ? 'past' : undefined;
}

export function momentsOf({ start, end }: Slot, day: Dayjs) {
  const from = minutesOf(start);
  const to = minutesOf(end);
  const at = (minutes: number) =>
    day
      .startOf('day')
      .add(Math.floor(minutes / DAY), 'day')
      .hour(Math.floor((minutes % DAY) / 60))
      .minute(minutes % 60);
  return { start: at(from), end: at(to < from || !to ? to + DAY : to) };
}

function slotsOf(resource: BookingResource, day: Dayjs): Slot[] {
  const { reservation_type, duration_schedule, duration_schedule_per_day } = resource;
  if (reservation_type === 'fixed_time') return fixedSlots(resource);
  if (reservation_type === 'scheduled_times')
    return (duration_schedule ?? []).flatMap(slot =>
      slot?.start && slot.end ? [{ start: slot.start, end: slot.end }] : [],
    );
  if (reservation_type !== 'scheduled_times_per_day') return [];
  const ofDay = (duration_schedule_per_day ?? []).filter(entry => entry?.day === WEEK[day.day()]);
  return ofDay
    .flatMap(entry => entry?.intervals ?? [])
    .flatMap(({ inicio, termino }) => (inicio && termino ? [{ start: inicio, end: termino }] : []));
}

/** Every half hour of the window, or of the day. The last ones end with the window. */
function fixedSlots({ duration, startAvailableTime, endAvailableTime }: BookingResource): Slot[] {
  const length = minutesOf(duration);
  if (!length || !startAvailableTime !== !endAvailableTime) return [];
  const opens = minutesOf(startAvailableTime);
  const closes = minutesOf(endAvailableTime) || DAY;
  const starts = Array.from({ length: 48 }, (_, i) => i * 30).filter(start => start >= opens && start < closes);
  return starts.map(start => {
    const end = start + length;
    return { start: timeOf(start), end: timeOf(endAvailableTime ? Math.min(end, closes) : end) };
  });
}

/** An end at midnight or before the start is the next day's, also where the platform writes the same date. */
export function periodOf({ start_date, end_date }: Booking) {
  const [start, end] = [toDate(start_date), toDate(end_date)];
  const isNextDay = start && end && (end.isBefore(start) || end.isSame(start.startOf('day')));
  return { start, end: isNextDay ? end.add(1, 'day') : end };
}

function minutesOf(time?: string | null) {
  const [hours = 0, minutes = 0] = (time || '0').split(':').map(Number);
  return hours * 60 + minutes;
}

function timeOf(minutes: number) {
  const text = (value: number) => String(value).padStart(2, '0');
  return `${text(Math.floor(minutes / 60) % 24)}:${text(minutes % 60)}`;
}

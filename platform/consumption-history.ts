// What the water and gas meters of the flats have counted in the last five years.
import { memberOf, refusal, type Api } from './api.ts';
import { place } from './files.ts';
import { userUnits, type Member } from './members.ts';
import type { Data, Platform } from './platform.ts';

/** A flat that stands empty since last year. */
const EMPTY_UNIT = 1104;
/**
 * Counts the current year: in 2026 the first year on offer is 2022.
 */
const YEARS = 5;

const meters = [
  { title: 'Água', usual: 11 },
  { title: 'Gás', usual: 4 },
];
const months = ['Jan', 'Fev', 'Mar', 'Abr', 'Mai', 'Jun', 'Jul', 'Ago', 'Set', 'Out', 'Nov', 'Dez'];

/** Cubic metres in a month. Now and then nobody could read the meter. */
function quantity(usual: number, id_unit: number, year: number, month: number) {
  const today = new Date();
  // Both sides count months from year 0, with January as 0. The current month is ahead too,
  // because it isn't over.
  const isAhead = year * 12 + month >= today.getFullYear() * 12 + today.getMonth();
  // Depends on nothing but flat, year and month, so the same question gets the same answer each
  // time. Flat 1106 in January 2025 gives 68711 % 23 = 10, hence 100 % of the usual amount, 11 m³
  // of water. A remainder of 0 is an unread month; the others span 64 to 148 %.
  const seed = (id_unit * 31 + year * 17 + month * 7) % 23;
  return isAhead || !seed ? null : Math.round(usual * (60 + seed * 4)) / 100;
}

function yearOf({ title, usual }: (typeof meters)[number], id_unit: number, year: number, has_previous: boolean) {
  const amounts = (of: number) => months.map((_, month) => quantity(usual, id_unit, of, month));
  // Without a previous year twelve nulls take its place, so that the graph can still pair both
  // years by index.
  const [previous, current] = [has_previous ? amounts(year - 1) : months.map(() => null), amounts(year)];
  // Unread months count neither in the sum nor in the divisor. With none known the mean is NaN,
  // but the empty text is returned instead.
  const average = (all: (number | null)[]) => {
    const known = all.filter(amount => amount !== null);
    const mean = known.reduce((sum, amount) => sum + amount, 0) / known.length;
    return known.length ? `${mean.toFixed(2).replace('.', ',')} m³` : '';
  };
  // The counter's level at the start of the year: 25 * 11 * 12 = 3300 for water in 2025.
  let reading = (year % 100) * usual * 12;
  const readings = current.flatMap((amount, month) => {
    // An unread month drops out of the list and leaves `reading` alone, so the next known month
    // goes on from the last counted level.
    if (amount === null) return [];
    const reading_previous = reading;
    reading += amount;
    // `month + 1` dates the reading to the first of the next month; December rolls over into
    // January. UTC keeps `toISOString` from shifting the day.
    return {
      month: months[month],
      year,
      reading_previous,
      reading_current: reading,
      quantity: amount,
      reading_date: new Date(Date.UTC(year, month + 1, 1)).toISOString().slice(0, 10),
      image: month % 3 ? '' : place(`${title} ${month + 1}/${year}`),
    };
  });
  return {
    title,
    has_previous,
    graphic: {
      months: months.map((_, i) => ({ previous_quantity: previous[i], current_quantity: current[i] })),
      average: { previous: average(previous), current: average(current) },
    },
    list: { months: readings },
  };
}

/** The homes whose meters somebody may see. */
export const meteredHomes = ({ id_portal, id_user, role }: Member, data: Data) =>
  userUnits(data, id_portal).filter(home => (role === 'manager' ? home.responsible : home.id_user === id_user));

export function routes(api: Api, { data }: Platform) {
  api.get('/portal/:id/consumption', c => {
    const [year, id_unit] = [Number(c.req.query('year')), Number(c.req.query('id_unit'))];
    const homes = meteredHomes(memberOf(c, Number(c.req.param('id'))), data);
    if (!homes.some(home => home.id_unit === id_unit))
      throw refusal(403, 'Você não tem acesso ao consumo desta unidade.');
    const today = new Date().getFullYear();
    const first = today - YEARS + 1;
    // The empty flat has nothing for the current year, but its earlier years are still answered.
    if (year < first || year > today || (year === today && id_unit === EMPTY_UNIT)) return c.body(null, 204);
    return c.json(meters.map(meter => yearOf(meter, id_unit, year, year > first)));
  });
}

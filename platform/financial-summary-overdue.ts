// Who owes the condominium what. Only its manager may know.
import { day, memberOf, moment, refusal, type Api, type Call } from './api.ts';
import { userUnits } from './members.ts';
import type { Platform } from './platform.ts';

interface Bill {
  id_unit: number;
  /**
   * The unit's number times 100 plus the bill's place in that unit's list, counted from 1. The
   * second bill of unit 1104 is 110402.
   */
  billing: number;
  billing_serie?: string;
  /** Since when it is overdue, in days. */
  days: number;
  /** What it is made of, in cents. */
  lines: { account: string; history: string; cents: number }[];
}

/** By unit: the ages of its unpaid bills. */
const debts: Record<number, number[]> = {
  1102: [3],
  1104: [3, 33],
  1106: [12],
  1110: [3, 33, 63, 93, 123, 153],
  1201: [24],
  1203: [3, 33, 63],
  1205: [3],
  1208: [43, 73],
};

/**
 * Numbers follow the order of the ages in `debts`, so a unit's newest bill ends in 01 and
 * inserting an age before others renumbers those after it.
 */
export const data = (): Bill[] =>
  Object.entries(debts).flatMap(([id_unit, ages]) =>
    ages.map((days, i) => {
      const month = moment(-days).slice(5, 7);
      // The third line depends on the unit: 1102 leaves 3 when divided by 7, so it pays 7312 + 3 *
      // 985 = 10267 cents.
      const lines = [
        { account: 'Taxa condominial', history: `Cota do mês ${month}`, cents: 68_000 },
        { account: 'Fundo de reserva', history: '10% da cota', cents: 6_800 },
        {
          account: 'Água e gás',
          history: `Consumo medido no mês ${month}`,
          cents: 7_312 + (Number(id_unit) % 7) * 985,
        },
        { account: 'Obras', history: 'Rateio da pintura da fachada e da impermeabilização da laje', cents: 21_050 },
      ];
      // Bills of 30 days or more lose the last of the four lines, so "Obras" has to stay at the
      // end of `lines`.
      return {
        id_unit: Number(id_unit),
        billing: Number(id_unit) * 100 + i + 1,
        // The oldest are from before the bills had series.
        ...(days < 90 && { billing_serie: `${month}/A` }),
        days,
        lines: days < 30 ? lines : lines.slice(0, 3),
      };
    }),
  );

/** An amount in cents with what its delay has added: a fine at once, the rest by the month. */
function charge(cents: number, days: number) {
  // Only whole blocks of 30 days count: 29 days give 0, 33 give 1 and 63 give 2.
  const months = Math.floor(days / 30);
  // Each part is rounded to whole cents by itself, so that the total is exactly the sum of the
  // parts shown. For 68000 cents and 33 days: 1360 of penalty, 272 of monetary policy and 680 of
  // interest, 70312 in all.
  const penalty = Math.round(cents * 0.02);
  const monetary_policy = Math.round(cents * 0.004 * months);
  const interest = Math.round(cents * 0.01 * months);
  return { cents, penalty, monetary_policy, interest, total: cents + penalty + monetary_policy + interest };
}

type Charge = ReturnType<typeof charge>;

/**
 * There is no starting value, so an empty list throws. The callers keep to this: bills have at
 * least three lines, and units without bills are dropped beforehand.
 */
const add = (charges: Charge[]): Charge =>
  charges.reduce((sum, one) => ({
    cents: sum.cents + one.cents,
    penalty: sum.penalty + one.penalty,
    monetary_policy: sum.monetary_policy + one.monetary_policy,
    interest: sum.interest + one.interest,
    total: sum.total + one.total,
  }));

/**
 * Delay is charged line by line and added up afterwards. Charging the sum of a bill instead could
 * round differently from the lines that the detail route shows.
 */
const chargesOf = ({ lines, days }: Bill) => lines.map(({ cents }) => charge(cents, days));

/** Sums as the report has them. */
const amounts = (charge: Charge) => ({
  amount: charge.cents / 100,
  amount_principal: charge.cents / 100,
  // Texts, as the accounting system writes them.
  amount_penalty: (charge.penalty / 100).toFixed(2),
  amount_monetary_policy: (charge.monetary_policy / 100).toFixed(2),
  amount_interest: (charge.interest / 100).toFixed(2),
  amount_with_taxes: charge.total / 100,
});

/**
 * Each range ends just before the next one's start, so the list must stay in ascending order. A
 * bill of 90 days still counts as 61-90; the last range begins at 91.
 */
const ages: [bucket: string, from: number][] = [
  ['1-5', 1],
  ['6-15', 6],
  ['16-30', 16],
  ['31-60', 31],
  ['61-90', 61],
  ['90+', 91],
];

export function routes(api: Api, { data }: Platform) {
  /** The bills of the portal, by unit. */
  function unitsInArrears(c: Call) {
    const { id_portal, role } = memberOf(c, Number(c.req.param('id')));
    if (role !== 'manager') throw refusal(403, 'Somente a administração pode ver a inadimplência.');
    // Only units with at least one bill remain, which both routes rely on when they add up
    // charges.
    return userUnits(data, id_portal)
      .filter(({ responsible }) => responsible)
      .map(home => ({ ...home, bills: data.financialSummaryOverdue.filter(({ id_unit }) => id_unit === home.id_unit) }))
      .filter(({ bills }) => bills.length)
      .sort((a, b) => a.id_unit - b.id_unit);
  }

  api.get('/portal/:id/report/overdue', c => {
    const units = unitsInArrears(c);
    // Nothing owed is answered without a body. Leaving here also keeps `add` from getting an empty
    // list.
    if (!units.length) return c.body(null, 204);
    const bills = units.flatMap(unit => unit.bills);
    const total = add(bills.flatMap(chargesOf));
    const days = ages.map(([bucket, from], i) => {
      const until = ages[i + 1]?.[1] ?? Infinity;
      return [bucket, bills.filter(({ days }) => days >= from && days < until).length];
    });
    return c.json({
      amounts: {
        portal_units_overdue: units.length,
        portal_total_billings_overdue: bills.length,
        portal_total_overdue: total.cents / 100,
        portal_total_overdue_with_taxes: total.total / 100,
      },
      summary: { days: Object.fromEntries(days) as Record<string, number> },
      units: units.map(({ id_unit, name, division, unit, bills }) => ({
        unique_id: `u${id_unit}`,
        name,
        division,
        unit,
        total_billings_overdue: bills.length,
        ...amounts(add(bills.flatMap(chargesOf))),
      })),
    });
  });

  // A unit's bills, or with "_" and the number of a bill, what that one is made of.
  api.get('/portal/:id/report/overdue/:key', c => {
    // "u1104_110402" splits into the unit's key and a bill's number. For "u1104" alone `billing`
    // is undefined, and the unit's list of bills is sent.
    const [key, billing] = c.req.param('key').split('_');
    const unit = unitsInArrears(c).find(({ id_unit }) => `u${id_unit}` === key);
    if (!unit) throw refusal(404, 'Esta unidade não tem cobranças em atraso.');
    if (!billing) {
      return c.json({
        billing_series: unit.bills.map(bill => ({
          due_date: day(-bill.days),
          billing: bill.billing,
          billing_serie: bill.billing_serie,
          ...amounts(add(chargesOf(bill))),
        })),
      });
    }
    // The number from the path is still text, so the bill's own number is turned into text to
    // compare them.
    const bill = unit.bills.find(bill => String(bill.billing) === billing);
    if (!bill) throw refusal(404, 'Cobrança não encontrada.');
    return c.json(
      bill.lines.map(({ account, history, cents }) => {
        const { penalty, monetary_policy, interest, total } = charge(cents, bill.days);
        return {
          account,
          history,
          original_value: cents / 100,
          value: cents / 100,
          penalty: penalty / 100,
          monetary_policy: monetary_policy / 100,
          interest: interest / 100,
          total_with_taxes: total / 100,
        };
      }),
    );
  });
}

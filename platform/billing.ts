// The slips with which units pay their share: those to pay now, and the history of each unit.
import { day, memberOf, portalOf, refusal, type Api, type Call } from './api.ts';
import { paper } from './files.ts';
import type { Platform } from './platform.ts';
import { data as portals } from './portals.ts';

/**
 * A stored slip as clients receive it. `data` fills in each field from defaults that a plan may
 * override.
 */
interface Slip {
  /**
   * Two ids name the same slip: this one is used to send it by e-mail, the next one to fetch its
   * file. They run in step, 5001 with 9001, but are not interchangeable.
   */
  id_billing_unit: number;
  id_unit_billing: number;
  id_unit: number;
  full_unit_name: string;
  /**
   * Null for a slip without a due date. The reference month and year are still set, since they
   * come from the plan's day count.
   */
  due_date: string | null;
  month_reference: number;
  year_reference: number;
  billing_serie: string;
  situation: 'opened' | 'overdue' | 'paid' | 'canceled';
  is_agreement: boolean;
  digitable_line: string | null;
  payment_date?: string;
  can_download_paid_billing?: boolean;
  annotation?: string;
  link_bank?: string;
  amount: number;
  analitic?: { history: string; value: number }[];
  /** Shown outside the history too. */
  is_current: boolean;
}

/** A slip's own fields, and the days until it is due. */
type Plan = Partial<Slip> & { due: number };

/**
 * Builds the digits to type from the slip's id and its amount in cents. For 5001 and 845.9 the
 * parts are 0000005001 and 0000084590, giving "00190.00009 00000.050011 00000.000042 7
 * 12340000084590". Rounding removes the fraction that multiplying a decimal by 100 can leave.
 */
const line = (id: number, amount: number) => {
  const digits = String(id).padStart(10, '0');
  const cents = String(Math.round(amount * 100)).padStart(10, '0');
  return `00190.00009 ${digits.slice(0, 5)}.${digits.slice(5)}1 00000.000042 7 1234${cents}`;
};

const bank = (id: number) => `https://example.com/banco/segunda-via?boleto=${id}`;

/**
 * Twelve paid slips, 30 days apart, each paid two days before it was due: the first was due 50
 * days ago and the last 380. They are not current, so they appear in the history alone. The
 * payment dates are worked out when the module loads, the due dates when `data` runs.
 */
const months: Plan[] = Array.from({ length: 12 }, (_, i) => ({
  due: -50 - i * 30,
  situation: 'paid',
  payment_date: day(-52 - i * 30),
  is_current: false,
}));

/** What the flat of the demo's resident has: one slip of each kind. */
const everyKind: Plan[] = [
  { due: 12 },
  { due: 20, billing_serie: 'Acordo 2', is_agreement: true, amount: 212.4 },
  { due: 27, billing_serie: 'B', annotation: 'O valor deste boleto será revisto. Aguarde a nova via antes de pagar.' },
  { due: -4, situation: 'overdue', link_bank: bank(4) },
  { due: -18, situation: 'overdue', billing_serie: '', amount: 96 },
  { due: -19, situation: 'paid', payment_date: day(-20), can_download_paid_billing: true },
  { due: -25, situation: 'paid', payment_date: day(-24), billing_serie: 'B' },
  { due: -30, situation: 'canceled', billing_serie: 'C' },
  { due: -34, due_date: null, billing_serie: '', digitable_line: null, amount: 0, analitic: undefined },
  ...months,
];

/**
 * Chooses the slips of a unit by its id and by its position `i` among all units. Unit 1106 has its
 * own list. Ids whose last two digits exceed 09 get none, so 1109 has slips and 1110 has not.
 */
const plansOf = (id_unit: number, i: number): Plan[] => {
  if (id_unit === 1106) return everyKind;
  // Nobody has lived in the last flats yet.
  if (id_unit % 100 > 9) return [];
  // Every fifth unit, at positions 2, 7, 12 and so on, also has an overdue slip. The rest have one
  // open slip and the paid months.
  return [
    { due: 12 },
    ...(i % 5 === 2 ? [{ due: -18, situation: 'overdue' as const, link_bank: bank(i) }] : []),
    ...months,
  ];
};

export function data(): Slip[] {
  // Flattens portals and divisions to a plain list of units, each keeping its division's name for
  // `full_unit_name`.
  const units = portals().flatMap(({ divisions }) =>
    divisions.flatMap(({ name: division, units }) => units.map(unit => ({ ...unit, division }))),
  );
  // Here `i` counts units, while in the next step it counts slips. Slip ids therefore run on
  // without gaps, even past units that have no plans.
  const plans = units.flatMap((unit, i) => plansOf(unit.id_unit, i).map(plan => ({ unit, plan })));
  // `due` is taken out of the plan so that the final spread does not carry it into the slip.
  return plans.map(({ unit: { id_unit, name, division }, plan: { due, ...plan } }, i) => {
    const due_date = day(due);
    // Settled before the record is built, because the digits to type and the breakdown must agree
    // with a plan's own amount.
    const amount = plan.amount ?? 845.9;
    // Defaults come first and the plan last, so whatever a plan names wins, even null or
    // undefined: the slip without a due date loses its breakdown that way. The default breakdown
    // adds up to the amount: for 845.9 it is 725.4 + 96 + 40 - 15.5.
    return {
      id_billing_unit: 5001 + i,
      id_unit_billing: 9001 + i,
      id_unit,
      full_unit_name: `${name} - ${division}`,
      due_date,
      month_reference: Number(due_date.slice(5, 7)),
      year_reference: Number(due_date.slice(0, 4)),
      billing_serie: 'A',
      situation: 'opened',
      is_agreement: false,
      digitable_line: line(5001 + i, amount),
      amount,
      analitic: [
        { history: 'Taxa de condomínio', value: amount - 120.5 },
        { history: 'Fundo de reserva', value: 96 },
        { history: 'Consumo de água e esgoto do período, com o rateio das áreas comuns', value: 40 },
        { history: 'Desconto por pontualidade', value: -15.5 },
      ],
      is_current: true,
      ...plan,
    };
  });
}

export function routes(api: Api, { data }: Platform) {
  /** The unit that the query names: residents see the slips of their own only. */
  const payerOf = (c: Call, id_unit = Number(c.req.query('id_unit'))) => {
    // Employees are refused outright, and a resident passes if the unit is among their homes.
    // Other roles go on to the check of the portal.
    const { role, homes } = memberOf(c);
    if (role === 'employee' || (role === 'resident' && !homes.some(home => home.id_unit === id_unit)))
      throw refusal(403, 'Você não tem acesso aos boletos desta unidade.');
    // Limits every role to units of the portal that `portalOf` yields for the call. It also turns
    // away a missing or malformed `id_unit`, since NaN equals no id.
    if (!portalOf(c).divisions.some(({ units }) => units.some(unit => unit.id_unit === id_unit)))
      throw refusal(404, 'Unidade não encontrada.');
    return id_unit;
  };

  api.get('/portal/:portal/division/:division/unit', c => {
    const { id_portal, divisions } = portalOf(c, Number(c.req.param('portal')));
    const { role, homes } = memberOf(c, id_portal);
    const division = divisions.find(({ id_division }) => id_division === Number(c.req.param('division')));
    if (!division) throw refusal(404, 'Bloco não encontrado.');
    // The parameter must be exactly 'true'; any other value counts as asking for the whole
    // division, which is left to managers.
    const own = c.req.query('only_my_units') === 'true';
    if (!own && role !== 'manager') throw refusal(403, 'Você não tem acesso às unidades deste bloco.');
    // With `only_my_units` a manager too gets just their own homes.
    const units = division.units.filter(({ id_unit }) => !own || homes.some(home => home.id_unit === id_unit));
    if (!units.length) return c.body(null, 204);
    // Either an object or false. Spreading false adds nothing, so the field is absent unless asked
    // for.
    const area = c.req.query('withArea') === 'true' && { area: 68.5 };
    return c.json(units.map(unit => ({ ...unit, ...area })));
  });

  api.get('/billing_unit', c => {
    const id_unit = payerOf(c);
    const { history, start_date = '' } = c.req.query();
    const slips = data.billing.filter(slip => slip.id_unit === id_unit);
    // Without the history, slips not marked as current are left out and `start_date` has no
    // effect.
    if (history !== 'true') return c.json(slips.filter(({ is_current }) => is_current));
    // Dates are compared as text, which works while both have the year first. A slip without a due
    // date counts as '', so it shows when no start is given and drops out as soon as one is.
    return c.json(slips.filter(({ due_date }) => (due_date ?? '') >= start_date));
  });
  api.get('/billing_unit/:id/file', c => {
    const id_unit = payerOf(c);
    const slip = data.billing.find(found => found.id_unit_billing === Number(c.req.param('id')));
    // Covers two cases with one answer: no such slip, or a slip of another unit than the one
    // `payerOf` has allowed. After it `slip` is certain to exist.
    if (slip?.id_unit !== id_unit) throw refusal(404, 'Boleto não encontrado.');
    return c.json(paper(`Boleto ${slip.month_reference}-${slip.year_reference}`));
  });
  api.post('/portal/:portal/billing_unit/communicate', c => {
    const { idBillingUnit, email = '' } = c.req.query();
    const slip = data.billing.find(found => found.id_billing_unit === Number(idBillingUnit));
    if (!slip) throw refusal(404, 'Boleto não encontrado.');
    // The unit comes from the slip, not from the query, so the slip has to be found first. Passing
    // it replaces the default of `payerOf`.
    payerOf(c, slip.id_unit);
    // A mailbox that takes nothing.
    if (email.startsWith('cheia@')) throw refusal(422, 'A caixa de e-mail está cheia.');
    return c.body(null, 204);
  });
}

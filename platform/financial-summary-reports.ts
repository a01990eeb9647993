// The reports on the condominiums' money: the budget against what came of it, and pages and papers to open.
import { refusal, type Api } from './api.ts';
import { paper, store } from './files.ts';
import { groupsOf, monthsOf, years, type Account, type Group } from './financial-summary-ledger.ts';
import { booksOf } from './financial-summary.ts';
import type { Platform } from './platform.ts';
import type { Portal } from './portals.ts';

interface Planned {
  name: string;
  planned: number;
  carried_out: number;
  accounts?: Planned[];
}

/** What nobody puts into a budget. */
const unplanned = ['Danos', 'Visita de urgência', 'Multa', 'Juros'];

/**
 * Rounded to cents again, since adding fractions leaves tiny remainders.
 */
const sum = (accounts: Planned[], of: 'planned' | 'carried_out') =>
  Math.round(accounts.reduce((total, account) => total + account[of], 0) * 100) / 100;

/** The budget follows the last whole year, in round figures. */
function plan({ title, amount_realized: carried_out, groups }: Group, model: Group): Planned {
  // The model's groups are matched by position, not by id. This holds because both trees come from
  // `groupsOf`, which walks the same accounts in the same order.
  const accounts = groups?.map((group, i) => plan(group, model.groups![i]!));
  // An account with others below it takes both figures from them, so the rounded plans of the
  // lowest level add up to the plans above.
  if (accounts?.length)
    return { name: title, planned: sum(accounts, 'planned'), carried_out: sum(accounts, 'carried_out'), accounts };
  // The plan is the model's amount to the nearest ten: 437.80 becomes 440, and anything below 5
  // becomes 0.
  const planned = unplanned.includes(title) ? 0 : Math.round(model.amount_realized / 10) * 10;
  return { name: title, planned, carried_out, ...(accounts && { accounts }) };
}

function monthOf(portal: Portal, year: number, month: number, type: Account['type']) {
  // `years` begins with the latest, so index 1 is the year before it, which has all twelve months.
  // A model therefore exists whichever month is asked for.
  const model = groupsOf(portal, years[1]!, month);
  // Planning comes before filtering by type, because `model[i]` needs the positions of the
  // unfiltered list.
  const accounts = groupsOf(portal, year, month)
    .map((group, i) => ({ type: group.type, account: plan(group, model[i]!) }))
    .filter(group => group.type === type)
    .map(({ account }) => account);
  // The platform writes its months now with a zero before them, now without.
  const name = `${year}-${type === 'expense' ? month : String(month).padStart(2, '0')}`;
  return { month: name, planned: sum(accounts, 'planned'), carried_out: sum(accounts, 'carried_out'), accounts };
}

const positionPage = ({ name }: Portal) => `<!doctype html>
<html lang="pt-BR">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <title>Posição financeira</title>
  <style>
    body { margin: 1.5rem; font-family: system-ui, sans-serif; }
    td { padding: 0.6rem 1.5rem 0.6rem 0; border-bottom: 1px solid #ddd; }
    td + td { text-align: right; white-space: nowrap; }
  </style>
  <h1>${name}</h1>
  <table>
    <tr><td>Conta corrente</td><td>R$ 48.210,33</td></tr>
    <tr><td>Fundo de reserva</td><td>R$ 132.904,10</td></tr>
    <tr><td>Aplicações</td><td>R$ 75.000,00</td></tr>
  </table>
</html>`;

export function routes(api: Api, platform: Platform) {
  const { data } = platform;
  // The address of each portal's page by `id_portal`, so that the page is stored once and later
  // requests get the same address.
  const positions = new Map<number, string>();
  /** The address of the page, whole: a frame takes no other. */
  const positionOf = (portal: Portal, base: string) => {
    const page = new Uint8Array(Buffer.from(positionPage(portal)));
    const url = positions.get(portal.id_portal) ?? store(platform, 'posicao.html', page, 'text/html').url;
    positions.set(portal.id_portal, url);
    // A relative address is completed with the origin of the request; one that is already whole
    // stays as it is.
    return new URL(url, base).href;
  };

  /** The twelve months up to the one that is asked for, as far as there are books. */
  api.get('/portal/:id/report/planned_carried_out', c => {
    const portal = booksOf(c);
    const [year, month] = [Number(c.req.query('year')), Number(c.req.query('month'))];
    // A missing month becomes NaN, which fails both comparisons, so the negated range check
    // refuses it too.
    if (!year || !(month >= 1 && month <= 12)) throw refusal(422, 'Informe o ano e o mês.');
    // `Date.UTC` counts months from 0 and carries negative ones into the year before. For month 3
    // the list starts at index -9, April of the previous year, and ends at index 2, March. Months
    // outside the books then drop out.
    const months = Array.from({ length: 12 }, (_, i) => new Date(Date.UTC(year, month - 12 + i)))
      .map(date => [date.getUTCFullYear(), date.getUTCMonth() + 1] as const)
      .filter(([year, month]) => monthsOf(year).includes(month));
    if (!months.length || !data.financialSummary.portals[portal.id_portal]) return c.json({});
    const [revenue, expense] = (['revenue', 'expense'] as const).map(type =>
      months.map(([year, month]) => monthOf(portal, year, month, type)),
    ) as [ReturnType<typeof monthOf>[], ReturnType<typeof monthOf>[]];
    // Revenue and expense were built from the same `months`, so they are paired by position. Their
    // month names can't serve for that: one has "03" where the other has "3".
    return c.json({
      revenue: { months: revenue },
      expense: { months: expense },
      balance: revenue.map(({ month, planned, carried_out }, i) => ({
        month,
        revenue_planned: planned,
        revenue_carried_out: carried_out,
        expense_planned: expense[i]!.planned,
        expense_carried_out: expense[i]!.carried_out,
      })),
    });
  });

  api.get('/portal/:id/report/finance', c => {
    const portal = booksOf(c);
    const { reports, type } = c.req.query();
    const position = { name: 'Posição financeira', url: positionOf(portal, c.req.url) };
    // With `reports` in the query only the position can be answered, and only as a tab. Any other
    // report gives an empty list.
    if (reports) return c.json(reports === 'finance_position' && type === 'tab' ? [position] : []);
    if (!data.financialSummary.portals[portal.id_portal]) return c.json([]);
    const papers = ['Balancete do mês', `Previsão orçamentária de ${years[0]}`, 'Fluxo de caixa'];
    return c.json([
      ...papers.map(name => ({ name, url: paper(name).url })),
      position,
      { name: 'Índices de reajuste', url: 'https://example.com/indices' },
    ]);
  });
}

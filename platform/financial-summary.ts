// The money of the condominiums: the accounts of each month, and what their people say about them.
import { memberOf, moment, paged, portalOf, refusal, signedIn, type Api, type Call } from './api.ts';
import { paper } from './files.ts';
import {
  accounts,
  bookedMonth,
  divisionsOf,
  filesOf,
  findPosting,
  firstId,
  groupsOf,
  monthsOf,
  postingsOf,
  sumOf,
  years,
} from './financial-summary-ledger.ts';
import type { Platform } from './platform.ts';
import type { Portal } from './portals.ts';
import { accounts as people } from './users.ts';

/**
 * A remark on a month, an account or a posting. At most one of the two optional ids is set; with
 * neither, it is about the month as a whole.
 */
export interface BudgetComment {
  id_comment: number;
  id_portal: number;
  id_user: number;
  year: number;
  month: number;
  comment: string;
  created_at: string;
  id_general_ledger_account?: number;
  id_general_ledger_transaction?: number;
}

export interface Opinion {
  id_portal: number;
  id_user: number;
  year: number;
  month: number;
  opinion: 'waiting' | 'approved' | 'rejected' | 'canceled';
  /**
   * Missing as long as the opinion is waiting.
   */
  date?: string;
}

/** Who is asked for an opinion on the accounts of a portal. */
const reviewers: Record<number, number[]> = { 1: [people.manager, 8, 19, 16, 13] };

type Said = [
  id_user: number,
  /** How many months before the last one in the books it is about. */
  back: number,
  comment: string,
  /** The titles that lead to an account, and the place of a posting in it. */
  account?: string[],
  posting?: number,
];

/**
 * The order matters: a remark's place here gives its id and its time, so later entries are also
 * the newer ones.
 */
const said: Said[] = [
  [19, 0, 'O conselho já viu os recibos deste mês.\nFalta só o laudo dos elevadores.'],
  [people.resident, 0, 'Por que gastamos mais do que no mês anterior?'],
  [people.manager, 0, 'Foi a troca das bombas. Detalhes em www.example.com/bombas'],
  [7, 1, 'Obrigada por publicar tudo tão cedo!'],
  [16, 0, 'A academia precisa mesmo de três visitas por mês?', ['Manutenção']],
  [people.manager, 0, 'Já pedi outro orçamento.', ['Manutenção']],
  [8, 0, 'Dá para comprar em maior quantidade?', ['Pequenas compras']],
  [19, 0, 'A nota está com o CNPJ antigo.', ['Pequenas compras'], 0],
  [people.manager, 0, 'Pedi a correção.', ['Pequenas compras'], 0],
  [12, 0, 'Não achei o recibo.', ['Pequenas compras'], 3],
];

const remarks = (): BudgetComment[] =>
  said.map(([id_user, back, comment, titles, place], i) => {
    const { year, month } = bookedMonth(back);
    // The whole chain of titles has to match, not just the last. ['Manutenção'] thus finds the top
    // account and none of those below it, whose chains are longer.
    const account = titles && accounts().find(({ path, title }) => [...path, title].join() === titles.join());
    const id = account?.id;
    // The first remark is dated 20 days back at 10:20 and the tenth 11 days back at 19:20. A place
    // of 0 means the first posting, which is why it is compared with undefined. A remark with a
    // place must also have titles that lead to an account, or no posting id can be worked out.
    return {
      id_comment: i + 1,
      id_portal: 1,
      id_user,
      year,
      month,
      comment,
      created_at: moment(i - 20, `1${i % 10}:20:00`),
      ...(place === undefined
        ? id && { id_general_ledger_account: id }
        : { id_general_ledger_transaction: firstId(id!, year, month) + place }),
    };
  });

/**
 * Opinions and reviewers are paired by position, so portal 1 needs at least five reviewers. Those
 * who have decided did so as many days ago as their place in the list, counted from 0.
 */
const opinions = (): Opinion[] =>
  (['waiting', 'rejected', 'approved', 'canceled', 'waiting'] as const).map((opinion, i) => ({
    id_portal: 1,
    id_user: reviewers[1]![i]!,
    ...bookedMonth(),
    opinion,
    ...(opinion !== 'waiting' && { date: moment(-i, '18:45:00') }),
  }));

/** What a portal's people read before they see figures, and when its books were last brought in. By `id_portal`. */
const portals = (): Record<number, { notice: string | null; updated?: string }> => ({
  1: { notice: null, updated: moment(-1, '05:10:00') },
  2: {
    notice:
      'Estes dados são só para os condôminos.<br>Não os publique. <a href="https://example.com/privacidade">Saiba mais</a>',
  },
});

/** The portal in the path, for those who may see its money. */
export function booksOf(c: Call): Portal {
  // Every route below goes through this check, as do the reports, so a rule added here applies to
  // all of them.
  const portal = portalOf(c, Number(c.req.param('id')));
  if (memberOf(c, portal.id_portal).role === 'employee')
    throw refusal(403, 'Os funcionários não têm acesso ao financeiro.');
  return portal;
}

/**
 * Builds the starting state anew at each call. The routes then change it in place: comments are
 * added, opinions altered and the date of the books moved.
 */
export const data = () => ({ comments: remarks(), opinions: opinions(), portals: portals() });

export function routes(api: Api, { data }: Platform) {
  const state = data.financialSummary;
  // A portal without an entry in `portals` has no years, which leaves the lists built on this
  // empty.
  const yearsOf = (id_portal: number) => (state.portals[id_portal] ? years : []);
  const isRealTime = (id_portal: number) => !!data.config[id_portal]?.['budget']?.['has_real_time_revenue_expense'];
  /** The month that is asked for or sent, as 3 or as "03". */
  const period = (fields: { year?: unknown; month?: unknown }) => {
    // `Number` reads "03" and 3 alike. A missing field becomes NaN and is refused below.
    const [year, month] = [Number(fields.year), Number(fields.month)];
    if (!year || !(month >= 1 && month <= 12)) throw refusal(422, 'Informe o ano e o mês.');
    return { year, month };
  };
  // "4,7" becomes [4, 7]. A missing or empty text gives undefined, which means all divisions; an
  // empty list would match none.
  const chosen = (text?: string) => (text ? text.split(',').map(Number) : undefined);
  const general = '/portal/:id/general_ledger_transaction';

  api.get(`${general}/list_postings_years`, c =>
    c.json(yearsOf(booksOf(c).id_portal).map(year => ({ text: String(year) }))),
  );
  api.get(`${general}/list_division_by_transaction`, c => {
    const portal = booksOf(c);
    const year = Number(c.req.query('year'));
    // The year is checked first because `divisionsOf` cuts its list by the distance from the
    // latest year. Four years back the cut would be at -1, which counts from the end and returns
    // nearly everything.
    const divisions = yearsOf(portal.id_portal).includes(year) ? divisionsOf(portal, year) : [];
    return c.json(divisions.map(({ id_division, name }) => ({ id_division, name })));
  });
  api.get(`${general}/realize_by_month`, c => {
    const portal = booksOf(c);
    const year = Number(c.req.query('year'));
    const months = yearsOf(portal.id_portal).includes(year) ? monthsOf(year) : [];
    return c.json(
      months.map(month => {
        const groups = groupsOf(portal, year, month, chosen(c.req.query('idDivision')));
        // Only top accounts are added up, since their amounts already contain those of the
        // accounts below them.
        const sum = (wanted: string) => sumOf(groups.filter(({ type }) => type === wanted));
        // With real-time figures switched on, the month's sums are still sent but its groups are
        // held back.
        return {
          month,
          year,
          amount_realized: { revenue: sum('revenue'), expense: sum('expense') },
          groups: isRealTime(portal.id_portal) ? [] : groups,
        };
      }),
    );
  });
  api.get(`${general}/groups_realize_by_month`, c => {
    const portal = booksOf(c);
    const { year, month } = period(c.req.query());
    // A month outside the books is no error here: the list is empty and `success` is false.
    const groups = monthsOf(year).includes(month) ? groupsOf(portal, year, month) : [];
    return c.json({ success: groups.length > 0, return: groups });
  });
  api.get(`${general}/get_integration_date`, c => {
    const date = state.portals[booksOf(c).id_portal]?.updated;
    // Without a date nothing matches and the parts stay undefined. They are never put together
    // then, because `date &&` below stops first. Seconds are left out.
    const [, year, month, day, time] = /^(\d+)-(\d+)-(\d+)T(\d+:\d+)/.exec(date ?? '') ?? [];
    return c.json({ success: !!date, return: date && `${day}/${month}/${year} ${time}` });
  });
  api.post(`${general}/update_integration`, c => {
    const { id_portal } = booksOf(c);
    if (memberOf(c, id_portal).role !== 'manager') throw refusal(403, 'Só a administração atualiza a integração.');
    const books = state.portals[id_portal];
    // Portals whose books were never brought in have no date to renew. They get an ordinary answer
    // with `success` false instead of a refusal.
    if (!books?.updated) return c.json({ success: false, error: 'Update not available!' });
    // Today's date with the present time in UTC, cut from the ISO text as hours, minutes and
    // seconds.
    books.updated = moment(0, new Date().toISOString().slice(11, 19));
    return c.json({ success: true });
  });
  api.get(`${general}/data-message-lgpd`, c =>
    c.json({ lgpd_data_message: state.portals[booksOf(c).id_portal]?.notice ?? null }),
  );
  api.get(`${general}/list_transactions`, c => {
    const portal = booksOf(c);
    const { id_group, id_divisions, type, page_size } = c.req.query();
    const { year, month } = period(c.req.query());
    const account = accounts().find(({ id }) => id === Number(id_group));
    // Without a `type` any account fits. An account with others below it also passes, but has no
    // postings of its own and so gives an empty list.
    const fits = account && (!type || account.type === type);
    const postings = fits ? postingsOf(portal, account, year, month, chosen(id_divisions)) : [];
    // A size that is missing, zero or not a number is passed on as undefined.
    return paged(c, postings, undefined, Number(page_size) || undefined);
  });
  // Serves postings that come with `has_file` 1 but no `files`. The list can still be empty, as
  // one of the kinds has none.
  api.get(`${general}/:id_transaction/file`, c => c.json(filesOf(booksOf(c), Number(c.req.param('id_transaction')))));
  api.get(`${general}/:id_transaction/file/:id_file`, c => {
    const files = filesOf(booksOf(c), Number(c.req.param('id_transaction')));
    // A file's id is its posting's id times 10 plus its place, so it is only found under its own
    // posting.
    const file = files.find(file => file.id_general_ledger_transaction_file === Number(c.req.param('id_file')));
    if (!file) throw refusal(404, 'Arquivo não encontrado.');
    return c.json(paper(file.title ?? 'Comprovante'));
  });

  api.get('/portal/:id/budget/comment', c => {
    const portal = booksOf(c);
    const { year, month } = period(c.req.query());
    const rows = state.comments
      .filter(one => one.id_portal === portal.id_portal && one.year === year && one.month === month)
      .map(({ id_user, ...comment }) => {
        // Authors have to be among the users: a comment by someone unknown would make the whole
        // request fail.
        const { name, photo } = data.users.find(user => user.id_user === id_user)!;
        const account = accounts().find(({ id }) => id === comment.id_general_ledger_account);
        // Comments without a posting look for id 0, which finds nothing because account ids start
        // at 7001.
        const posting = findPosting(portal, comment.id_general_ledger_transaction ?? 0);
        return {
          ...comment,
          me: id_user === signedIn(c).id_user,
          user: { name, photo },
          ...(account && { general_ledger_account: { id_general_ledger_account: account.id, name: account.title } }),
          ...(posting && { general_ledger_transaction: posting }),
        };
      });
    // No comment appears in two of these lists. One whose account or posting can't be found
    // appears in none.
    return c.json({
      month: rows.filter(row => !row.id_general_ledger_account && !row.id_general_ledger_transaction),
      general_ledger_account: rows.filter(row => row.general_ledger_account && !row.id_general_ledger_transaction),
      general_ledger_transaction: rows.filter(row => row.general_ledger_transaction),
    });
  });
  api.post('/portal/:id/budget/comment', async c => {
    const { id_portal } = booksOf(c);
    const body = await c.req.json<Partial<BudgetComment>>();
    if (!body.comment?.trim()) throw refusal(422, 'Escreva o comentário.');
    // The new id is one above the highest, or 1 if there are no comments. `period` may still
    // refuse the body, but it runs before the push, so nothing is stored then. If both ids are
    // sent, the posting wins over the account.
    state.comments.push({
      id_comment: Math.max(0, ...state.comments.map(({ id_comment }) => id_comment)) + 1,
      id_portal,
      id_user: signedIn(c).id_user,
      ...period(body),
      comment: body.comment,
      created_at: new Date().toISOString(),
      ...(body.id_general_ledger_transaction
        ? { id_general_ledger_transaction: Number(body.id_general_ledger_transaction) }
        : body.id_general_ledger_account && { id_general_ledger_account: Number(body.id_general_ledger_account) }),
    });
    return c.body(null, 204);
  });

  /** The opinions on a month, for those who are asked for one and for the management. */
  const opinionsOn = (c: Call, { year, month }: { year: number; month: number }) => {
    const { id_portal } = booksOf(c);
    const asked = reviewers[id_portal] ?? [];
    if (!asked.includes(signedIn(c).id_user) && memberOf(c, id_portal).role !== 'manager')
      throw refusal(403, 'Só o conselho e a administração dão parecer.');
    // One opinion for each reviewer, in the order of `reviewers`.
    return asked.map(id_user => {
      const isHere = (one: Opinion) =>
        one.id_portal === id_portal && one.id_user === id_user && one.year === year && one.month === month;
      let opinion = state.opinions.find(isHere);
      // The first look at a month stores a waiting opinion for reviewers who have none. What is
      // returned is the stored object itself, so that the POST route can change it directly.
      if (!opinion) state.opinions.push((opinion = { id_portal, id_user, year, month, opinion: 'waiting' }));
      return opinion;
    });
  };
  api.get('/portal/:id/budget/approval', c =>
    c.json(
      opinionsOn(c, period(c.req.query())).map(({ id_user, opinion, date }) => {
        const { name, photo } = data.users.find(user => user.id_user === id_user)!;
        return { opinion, date, me: id_user === signedIn(c).id_user, user: { name, photo } };
      }),
    ),
  );
  api.post('/portal/:id/budget/approval', async c => {
    const body = await c.req.json<Partial<Opinion>>();
    // Managers get past `opinionsOn` without being reviewers, but then have no opinion of their
    // own here and are refused below.
    const own = opinionsOn(c, period(body)).find(({ id_user }) => id_user === signedIn(c).id_user);
    if (!own) throw refusal(403, 'Não é pedido um parecer seu.');
    // Cancelling takes the opinion back to waiting and clears its date, so the reviewer can decide
    // again. The word "canceled" itself is not stored.
    if (body.opinion === 'canceled') Object.assign(own, { opinion: 'waiting', date: undefined });
    else if (body.opinion === 'approved' || body.opinion === 'rejected')
      Object.assign(own, { opinion: body.opinion, date: new Date().toISOString() });
    else throw refusal(422, 'Aprove ou rejeite as contas.');
    return c.body(null, 204);
  });
}

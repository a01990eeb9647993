import { HttpErrorResponse } from '@angular/common/http';
import { type Observable, of, throwError } from 'rxjs';
import type { ConnectorLink } from './connector-link';
import { Pairing, keyOf, statusOf } from './pairing';
import { type Commands, save } from './save';

interface Own {
  id: number;
  name: string;
  block?: string;
}
interface Vendor {
  id: number | string;
  name: string | null;
  block?: string;
  unique_id?: string;
}

let count = 0;
const link = (id_gateway: number, id_vendor: number | string, id: number | undefined = ++count) =>
  ({ id, group: 'unit', id_gateway, id_vendor: id_vendor as string, unique_id: 'u' }) satisfies ConnectorLink;
const own = (...names: string[]): Own[] => names.map((name, i) => ({ id: i + 1, name }));
const vendor = (...names: (string | null)[]): Vendor[] =>
  names.map((name, i) => ({ id: `${11 + i}`, name, unique_id: `u${11 + i}` }));

function start(lists: { own: Own[]; vendor?: Vendor[]; links?: ConnectorLink[] }, createsUnmatched = true) {
  const keys = ({ name, block }: Own | Vendor) => [keyOf(name, block), keyOf(name)];
  const pairing = new Pairing<Own, Vendor>({ id: 'id', ownKeys: keys, vendorKeys: keys, createsUnmatched });
  const load = (changes: Partial<typeof lists> = {}) =>
    pairing.load({ vendor: null, links: null, ...lists, ...changes });
  load();
  return { pairing, load };
}

/** Each row's status, and the external record that it has or gets. */
const show = (pairing: Pairing<Own, Vendor>) =>
  pairing.rows().map(row => {
    const record = typeof row.plan === 'object' ? row.plan : row.plan !== 'new' && row.paired;
    return [statusOf(row), ...(record ? [record.id] : [])].join(' ');
  });

describe('what a pairing begins with', () => {
  it.each<[string, Parameters<typeof start>[0], string[]]>([
    [
      'matches names whatever their capitals and outer blanks, but not their accents',
      { own: own('Torre Ipê ', 'Torre Ipê 2', 'Lojas'), vendor: vendor('TORRE IPÊ', 'Torre Ipe 2', null) },
      ['compatibilize 11', 'create', 'create'],
    ],
    [
      'proposes a record for one row only',
      { own: own('31', '31'), vendor: vendor('31') },
      ['compatibilize 11', 'create'],
    ],
    [
      'proposes it first where the block is the same too',
      {
        own: [
          { id: 1, name: '31', block: 'A' },
          { id: 2, name: '31', block: 'B' },
        ],
        vendor: [{ id: 11, name: '31', block: 'b' }],
      },
      ['create', 'compatibilize 11'],
    ],
    [
      'finds links by ids that are numbers on one side and texts on the other',
      { own: own('31', '32'), vendor: [{ id: 11, name: 'x' }], links: [link(1, 11), link('2' as never, 99)] },
      ['created 11', 'broken'],
    ],
    [
      'takes the first of several links whose record exists',
      { own: own('31'), vendor: vendor('x', 'y'), links: [link(1, 99), link(1, 12), link(1, 11)] },
      ['created 12'],
    ],
    [
      'proposes nothing that a later row has by a link',
      { own: own('31', 'other'), vendor: vendor('31'), links: [link(2, 11)] },
      ['create', 'created 11'],
    ],
  ])('%s', (_, lists, expected) => expect(show(start(lists).pairing)).toEqual(expected));
});

describe('what the user decides', () => {
  // Paired, broken, proposed, and without a match.
  const lists = {
    own: own('paired', 'broken', 'found', 'single'),
    vendor: vendor('x', 'found', 'free'),
    links: [link(1, 11), link(2, 99)],
  };
  const [paired, broken, found, single] = lists.own as [Own, Own, Own, Own];
  const [x, match, free] = lists.vendor as [Vendor, Vendor, Vendor];

  it.each<[string, (pairing: Pairing<Own, Vendor>) => void, string[]]>([
    ['nothing', () => {}, ['created 11', 'broken', 'compatibilize 12', 'do_not_do_anything']],
    [
      'to remove each',
      p => lists.own.forEach(row => p.remove(row)),
      ['delete 11', 'delete', 'do_not_do_anything', 'do_not_do_anything'],
    ],
    [
      'to undo all of that',
      p => lists.own.forEach(row => (p.remove(row), p.undo(row))),
      ['created 11', 'broken', 'compatibilize 12', 'do_not_do_anything'],
    ],
    [
      'for a record that was proposed for another row',
      p => p.choose(single, match),
      ['created 11', 'broken', 'do_not_do_anything', 'compatibilize 12'],
    ],
    [
      'for another record, and for the one that it has',
      p => (p.choose(broken, free), p.choose(paired, 'new'), p.choose(paired, x)),
      ['created 11', 'compatibilize 13', 'compatibilize 12', 'do_not_do_anything'],
    ],
    [
      'to create all, but for a proposal that was dropped',
      p => (p.remove(found), p.createAll()),
      ['created 11', 'create', 'do_not_do_anything', 'create'],
    ],
    [
      'to create all, and takes that back',
      p => (p.createAll(), p.undoCreations()),
      ['created 11', 'broken', 'compatibilize 12', 'do_not_do_anything'],
    ],
    [
      'to remove all, twice',
      p => (p.choose(single, free), p.removeAll(), p.removeAll()),
      ['delete 11', 'delete', 'do_not_do_anything', 'do_not_do_anything'],
    ],
  ])('%s', (_, decide, expected) => {
    const { pairing } = start(lists, false);
    decide(pairing);
    expect(show(pairing)).toEqual(expected);
  });

  it('offers what no other row has by a link or a decision', () => {
    const { pairing } = start(lists, false);
    const offered = (row: Own) => pairing.choices(row).map(({ id }) => id);
    expect(offered(single)).toEqual(['12', '13']);
    pairing.choose(broken, free);
    expect([offered(single), offered(broken), offered(paired)]).toEqual([['12'], ['12', '13'], ['11', '12']]);
  });

  it('keeps decisions when the lists come anew, unless they make no sense any more', () => {
    const { pairing, load } = start(lists, false);
    pairing.choose(broken, free);
    pairing.choose(single, 'new');
    pairing.remove(found);
    load();
    expect(show(pairing)).toEqual(['created 11', 'compatibilize 13', 'do_not_do_anything', 'create']);
    load({ links: [link(1, 13), link(2, 99), link(4, 12)] });
    expect(show(pairing)).toEqual(['created 13', 'broken', 'do_not_do_anything', 'created 12']);
  });

  it('takes in what others have done meanwhile', () => {
    const { pairing, load } = start(lists);
    pairing.remove(paired);
    pairing.choose(broken, free);
    pairing.choose(found, 'new');
    pairing.choose(single, 'new');
    // The first is paired with another record, the second with none any more, and the last has been created.
    load({ vendor: [...lists.vendor, { id: 14, name: 'single' }], links: [link(1, 14)] });
    expect(show(pairing)).toEqual(['created 14', 'compatibilize 13', 'create', 'create']);
    load({ vendor: [...lists.vendor, { id: 15, name: 'single' }], links: [] });
    expect(show(pairing)).toEqual(['do_not_do_anything', 'compatibilize 13', 'create', 'compatibilize 15']);
  });
});

describe('a save', () => {
  const answers = {
    refused: throwError(() => new HttpErrorResponse({ status: 422, error: { code: 422, description: 'Recusado' } })),
    lost: throwError(() => new HttpErrorResponse({ status: 0 })),
  };

  function commands(fail: Record<string, Observable<never>> = {}) {
    const sent: string[] = [];
    const run = <T>(command: string, answer: () => T) => {
      sent.push(command);
      return fail[command] ?? of(answer());
    };
    const all: Commands<Own, Vendor> = {
      remove: ({ id }) => run(`remove ${id}`, () => null),
      create: ({ id, name }) => run(`create ${id}`, () => ({ id: id + 100, name, unique_id: 'new' })),
      pair: link => run(`pair ${link.id_gateway} ${link.id_vendor}`, () => [{ ...link, id: 900 + link.id_gateway }]),
    };
    return { sent, all };
  }
  const run = (pairing: Pairing<Own, Vendor>, { all }: ReturnType<typeof commands>, isRetry = false) =>
    save(pairing, pairing.rows(), 'unit', all, { isRetry });

  it('removes, then creates, then pairs, and removes all old links of a row before', async () => {
    const links = [link(1, 11, 1), link(2, 98, 2), link(2, 99, 3)];
    const { pairing, load } = start({ own: own('a', 'b', 'c', 'd'), vendor: vendor('a', 'c'), links });
    const [a, b] = pairing.rows().map(row => row.own) as [Own, Own];
    pairing.remove(a);
    pairing.choose(b, 'new');
    const system = commands();
    expect(await run(pairing, system)).toBeUndefined();
    expect(system.sent).toEqual([
      ...['remove 1', 'remove 2', 'remove 3'],
      ...['create 2', 'create 4'],
      ...['pair 2 102', 'pair 3 12', 'pair 4 104'],
    ]);
    const after = ['do_not_do_anything', 'created 102', 'created 12', 'created 104'];
    expect(show(pairing)).toEqual(after);

    // Nothing is proposed for the row whose link was removed, but it can be created with all others.
    load({ links: pairing.rows().flatMap(row => row.links) });
    expect(show(pairing)).toEqual(after);
    pairing.createAll();
    expect(show(pairing)).toEqual(['create', ...after.slice(1)]);
  });

  it('ends with the phase in which something fails', async () => {
    const { pairing } = start({ own: own('a', 'b', 'c'), vendor: vendor('c'), links: [] });
    const system = commands({ 'create 1': answers.refused });
    expect(await run(pairing, system)).toBeInstanceOf(HttpErrorResponse);
    expect(system.sent).toEqual(['create 1', 'create 2']);
    expect(show(pairing)).toEqual(['fail', 'compatibilize 102', 'compatibilize 11']);
    expect(pairing.rows()[0]!.error).toBe('Recusado');

    // The created one is not created again, and the failed one waits for the user.
    const next = commands();
    await run(pairing, next);
    expect(next.sent).toEqual(['pair 2 102', 'pair 3 11']);
    pairing.undo(pairing.rows()[0]!.own);
    expect(show(pairing)).toEqual(['create', 'created 102', 'created 11']);
  });

  it('goes on at a second try with all rows but those that fail again', async () => {
    const { pairing } = start({ own: own('a', 'b', 'c'), vendor: vendor('c'), links: [link(3, 99, 1)] });
    pairing.choose(pairing.rows()[2]!.own, vendor('c')[0]!);
    const system = commands({ 'create 1': answers.refused, 'remove 1': answers.refused });
    expect(await run(pairing, system, true)).toBeInstanceOf(HttpErrorResponse);
    expect(system.sent).toEqual(['remove 1', 'create 1', 'create 2', 'pair 2 102']);
    expect(show(pairing)).toEqual(['fail', 'created 102', 'fail 11']);

    // Without a connection there is nothing to go on with.
    pairing.undo(pairing.rows()[0]!.own);
    const lost = commands({ 'create 1': answers.lost });
    await run(pairing, lost, true);
    expect(lost.sent).toEqual(['create 1']);
  });

  it('creates nothing anew for a row whose link has failed', async () => {
    const { pairing, load } = start({ own: own('a') }, false);
    const [a] = pairing.rows().map(row => row.own) as [Own];
    pairing.choose(a, 'new');
    const system = commands({ 'pair 1 101': answers.refused });
    system.all.create = () => of({ id: 101, name: 'another name', unique_id: 'new' });
    await run(pairing, system);
    expect(show(pairing)).toEqual(['fail 101']);
    pairing.undo(a);
    load();
    expect(show(pairing)).toEqual(['compatibilize 101']);
    pairing.choose(a, 'new');
    expect(show(pairing)).toEqual(['compatibilize 101']);

    // The link is there all the same, and then the user removes it.
    load({ links: [link(1, 101, 1)] });
    pairing.remove(a);
    await run(pairing, commands());
    expect(show(pairing)).toEqual(['do_not_do_anything']);
  });

  it('shows what it has created as paired, though the answer lacks what tells where it belongs', async () => {
    const keys = ({ name }: Own | Vendor) => [keyOf(name)];
    const fits = (own: Own, vendor: Vendor) => own.block === vendor.block;
    const pairing = new Pairing<Own, Vendor>({
      id: 'id',
      ownKeys: keys,
      vendorKeys: keys,
      fits,
      createsUnmatched: true,
    });
    pairing.load({ own: [{ id: 1, name: 'a', block: 'A' }], vendor: null, links: null });
    await run(pairing, commands());
    expect(show(pairing)).toEqual(['created 101']);
  });

  it('sends no more once the connection is lost, a few requests at most', async () => {
    const names = Array.from({ length: 40 }, (_, i) => `${i}`);
    const { pairing, load } = start({ own: own(...names) }, false);
    pairing.createAll();
    const system = commands(Object.fromEntries(names.map((_, i) => [`create ${i + 1}`, answers.lost])));
    await run(pairing, system);
    expect(system.sent.length).toBeLessThanOrEqual(5);
    // All of it still waits for the next save.
    expect(new Set(show(pairing))).toEqual(new Set(['create']));

    // Its answer may have been lost only: what has been created is found.
    load({ vendor: vendor('0') });
    expect(show(pairing).slice(0, 3)).toEqual(['compatibilize 11', 'create', 'create']);
  });

  it('forgets a failure only once there is nothing left to do', async () => {
    const { pairing, load } = start({ own: own('a'), vendor: vendor('a'), links: [link(1, 11, 1)] });
    pairing.remove(pairing.rows()[0]!.own);
    await run(pairing, commands({ 'remove 1': answers.refused }));
    load();
    expect(show(pairing)).toEqual(['fail 11']);
    // It was removed all the same.
    load({ links: [] });
    expect(show(pairing)).toEqual(['do_not_do_anything']);
  });

  it('refuses what is incomplete without sending it', async () => {
    const { pairing } = start({
      own: own('a', 'b', 'c'),
      vendor: [
        { id: 11, name: 'a' },
        { id: 12, name: 'x' },
        { id: 13, name: 'y', unique_id: 'u13' },
      ],
      links: [{ ...link(2, 99), id: undefined }, link(3, 13)],
    });
    const [, b, c] = pairing.rows().map(row => row.own) as [Own, Own, Own];
    const system = commands();
    await run(pairing, system);
    pairing.remove(b);
    // It keeps its link.
    pairing.choose(c, { id: 12, name: 'x' });
    await run(pairing, system);
    expect(system.sent).toEqual([]);
    expect(show(pairing)).toEqual(['fail 11', 'fail', 'fail 12']);
    pairing.undo(c);
    expect(show(pairing)[2]).toBe('created 13');
  });
});

import { computed, signal } from '@angular/core';
import type { ConnectorLink } from './connector-link';

/** What tells which records of the two sides belong together. */
export interface Matching<Own, Vendor> {
  /** The field that holds a record's id, on both sides. */
  id: keyof Own & keyof Vendor & string;
  /** Two records are the same when their keys at one place are: see `keyOf`. The surest come first. */
  ownKeys: (own: Own) => string[];
  vendorKeys: (vendor: Vendor) => string[];
  /** Whether the external record can be paired with this one. All can, unless a pairing says otherwise. */
  fits?: (own: Own, vendor: Vendor) => boolean;
  /** A record without a match is proposed for creation in the external system. */
  createsUnmatched?: boolean;
}

/** The values by which records are compared, whatever their capitals and outer blanks. Empty when one is missing. */
export function keyOf(...values: (string | number | null | undefined)[]): string {
  const texts = values.map(value => String(value ?? '').trim());
  return texts.every(text => text) ? texts.join('\n').toLocaleLowerCase() : '';
}

/** A record of the platform with what is stored of its pairing and what is to become of it. */
export interface PairingRow<Own, Vendor> {
  own: Own;
  links: ConnectorLink[];
  /** The external record that the links name. Missing when it no longer exists. */
  paired?: Vendor;
  /** What the next save does: tie it to that record, create one, or remove the links. */
  plan?: Vendor | 'new' | 'remove';
  /** Why the last save failed. */
  error?: string;
}

export type Status = 'created' | 'broken' | 'create' | 'compatibilize' | 'delete' | 'do_not_do_anything' | 'fail';

export function statusOf({ links, paired, plan, error }: PairingRow<unknown, unknown>): Status {
  if (error) return 'fail';
  if (plan === 'remove') return 'delete';
  if (plan) return plan === 'new' ? 'create' : 'compatibilize';
  if (links.length) return paired ? 'created' : 'broken';
  return 'do_not_do_anything';
}

/** The lists of the two sides and the links between them, as loaded. */
export interface Lists<Own, Vendor> {
  own: Own[] | null;
  vendor: Vendor[] | null;
  links: ConnectorLink[] | null;
}

/** The user's decision on a row: an external record by its id, or "none" for a row that stays as it is. */
type Decision = 'new' | 'remove' | 'none' | { id: string };

interface Entry {
  links: ConnectorLink[];
  decision?: Decision;
  error?: string;
  /** Its links have been removed: nothing is proposed for it any more. */
  isFreed?: boolean;
  /** The external record that has been created for it, as long as it waits for its link. */
  created?: string;
}

/** Pairs the records of a portal with those of an external system. Nothing is sent before it is saved: see `save`. */
export class Pairing<Own extends object, Vendor extends object> {
  readonly rows = computed(() => this.makeRows());

  private readonly own = signal<Own[]>([]);
  private readonly vendors = signal(new Map<string, Vendor>());
  private readonly entries = signal(new Map<string, Entry>());
  /** The external records that have been created here. */
  private readonly created = new Map<string, Vendor>();

  constructor(readonly matching: Matching<Own, Vendor>) {}

  idOf(record: Own | Vendor): string {
    return String((record as Own)[this.matching.id as keyof Own] ?? '');
  }

  /** Takes over what there is now. What the user has decided, or has yet to read, stays as far as it still makes sense. */
  load({ own, vendor, links }: Lists<Own, Vendor>): void {
    const before = this.entries();
    const known = this.vendors();
    const linksOf = groupBy(links ?? [], ({ id_gateway }) => String(id_gateway));
    const ids = (own ?? []).map(record => this.idOf(record));
    const linked = new Set(ids.flatMap(id => (linksOf.get(id) ?? []).map(({ id_vendor }) => String(id_vendor))));
    const vendors = new Map([...this.created, ...(vendor ?? []).map(record => [this.idOf(record), record] as const)]);
    vendors.delete('');

    const keep = ({ links, decision }: Entry, now: ConnectorLink[]) => {
      const seen = new Set(links.map(({ id_vendor }) => String(id_vendor)));
      // Somebody has paired it meanwhile, or has removed what was to be removed.
      if (now.some(({ id_vendor }) => !seen.has(String(id_vendor)))) return undefined;
      if (decision === 'remove' && !now.length) return undefined;
      if (typeof decision !== 'object') return decision;
      return vendors.has(decision.id) && !linked.has(decision.id) ? decision : undefined;
    };
    const entries = new Map<string, Entry>();
    for (const id of ids) {
      const links = linksOf.get(id) ?? [];
      const entry = before.get(id) ?? { links };
      const isFreed = entry.isFreed || (!!entry.links.length && !links.length);
      const created = links.length ? undefined : entry.created;
      entries.set(id, { ...entry, links, isFreed, created, decision: keep(entry, links) });
    }

    // What has come there since is not created once more.
    const awaited = (own ?? []).filter(record => entries.get(this.idOf(record))!.decision === 'new');
    const found = this.propose(
      awaited,
      new Map([...vendors].filter(([id]) => !known.has(id))),
      heldBy(entries.values()),
    );
    for (const [own, vendor] of found) entries.get(this.idOf(own))!.decision = { id: this.idOf(vendor) };

    this.own.set(own ?? []);
    this.vendors.set(vendors);
    this.entries.set(entries);
  }

  /** The external records that can be chosen for a row: no other row holds them by a link or a decision. */
  choices(own: Own): Vendor[] {
    const entries = new Map(this.entries());
    entries.delete(this.idOf(own));
    const held = heldBy(entries.values());
    const { fits } = this.matching;
    return [...this.vendors()]
      .filter(([id, vendor]) => !held.has(id) && fits?.(own, vendor) !== false)
      .map(([, v]) => v);
  }

  /** Those among them that match the row. */
  matches(own: Own, choices: Vendor[]): Vendor[] {
    const keys = this.matching.ownKeys(own);
    return choices.filter(vendor => this.matching.vendorKeys(vendor).some((key, place) => key && key === keys[place]));
  }

  choose(own: Own, choice: Vendor | 'new'): void {
    this.decide([own], ({ created }) => {
      if (choice === 'new') return created ? { id: created } : 'new';
      const { paired } = this.rows().find(row => this.idOf(row.own) === this.idOf(own))!;
      const id = this.idOf(choice);
      return paired && this.idOf(paired) === id ? undefined : { id };
    });
  }

  /** Removes what is stored with the next save, or drops what was to be done. */
  remove(own: Own): void {
    this.decide([own], ({ links }) => (links.length ? 'remove' : 'none'));
  }

  undo(own: Own): void {
    this.decide([own], () => undefined);
  }

  /** Has every record created that has none and for which nothing has been decided. */
  createAll(): void {
    const isOpen = ({ own, paired, plan, error }: PairingRow<Own, Vendor>) =>
      !paired && !plan && !error && !this.entries().get(this.idOf(own))?.decision;
    this.decide(this.ownOf(isOpen), () => 'new');
  }

  /** Takes back that records are to be created. */
  undoCreations(): void {
    this.decide(
      this.ownOf(({ plan }) => plan === 'new'),
      () => undefined,
    );
  }

  /** Removes every stored pairing with the next save, and does nothing else. */
  removeAll(): void {
    this.decide(
      this.ownOf(({ links, plan }) => !!links.length || !!plan),
      ({ links }) => (links.length ? 'remove' : 'none'),
    );
  }

  /** Takes over what a save has done for a row. */
  update(own: Own, change: (entry: Entry) => Partial<Entry>): void {
    const id = this.idOf(own);
    const entry = this.entries().get(id) ?? { links: [] };
    this.entries.update(entries => new Map(entries).set(id, { ...entry, ...change(entry) }));
  }

  /** Takes over an external record that has been created for a row. */
  addCreated(own: Own, vendor: Vendor): void {
    const id = this.idOf(vendor);
    this.created.set(id, vendor);
    this.vendors.update(vendors => new Map(vendors).set(id, vendor));
    this.update(own, () => ({ created: id, decision: { id } }));
  }

  private ownOf(filter: (row: PairingRow<Own, Vendor>) => boolean) {
    return this.rows()
      .filter(filter)
      .map(({ own }) => own);
  }

  private decide(rows: Own[], decisionOf: (entry: Entry) => Decision | undefined) {
    const entries = new Map(this.entries());
    for (const own of rows) {
      const id = this.idOf(own);
      const entry = entries.get(id);
      if (entry) entries.set(id, { ...entry, decision: decisionOf(entry), error: undefined });
    }
    this.entries.set(entries);
  }

  private makeRows() {
    const vendors = this.vendors();
    const entries = this.entries();
    const held = heldBy(entries.values());
    const { fits, createsUnmatched } = this.matching;
    const open = new Map<Own, PairingRow<Own, Vendor>>();
    const rows = this.own().map(own => {
      const { links, decision, error, isFreed, created = '' } = entries.get(this.idOf(own))!;
      const named = links.map(({ id_vendor }) => vendors.get(String(id_vendor)));
      const row: PairingRow<Own, Vendor> = {
        own,
        links,
        // What was created for it belongs to it, also where the system's answer does not say so.
        paired: named.find(vendor => vendor && (this.created.has(this.idOf(vendor)) || fits?.(own, vendor) !== false)),
        error,
      };
      const isOpen = !decision && !links.length;
      if (typeof decision === 'object') row.plan = vendors.get(decision.id);
      else if (decision === 'new' || decision === 'remove') row.plan = decision;
      else if (isOpen && vendors.has(created) && !held.has(created)) {
        row.plan = vendors.get(created);
        held.add(created);
      } else if (isOpen && !isFreed) open.set(own, row);
      return row;
    });
    const found = this.propose([...open.keys()], vendors, held);
    for (const [own, row] of open) row.plan = found.get(own) ?? (createsUnmatched ? 'new' : undefined);
    // An error is over once others have done what had failed.
    for (const row of rows) if (!row.plan) row.error = undefined;
    return rows;
  }

  /** Gives records the free external ones that match them, each to one only. */
  private propose(records: Own[], vendors: Map<string, Vendor>, held: Set<string>) {
    const { ownKeys, vendorKeys } = this.matching;
    const sought = records.map(own => ({ own, keys: ownKeys(own) }));
    const proposals = new Map<Own, Vendor>();
    let free = [...vendors].filter(([id]) => !held.has(id)).map(([, vendor]) => ({ vendor, keys: vendorKeys(vendor) }));
    for (let place = 0; place < (sought[0]?.keys.length ?? 0); place++) {
      const found = groupBy(free, ({ keys }) => keys[place]!);
      for (const { own, keys } of sought) {
        const key = keys[place];
        const match = key && !proposals.has(own) && found.get(key)?.shift();
        if (match) proposals.set(own, match.vendor);
      }
      free = [...found.values()].flat();
    }
    return proposals;
  }
}

function groupBy<T>(all: readonly T[], by: (one: T) => string) {
  const groups = new Map<string, T[]>();
  for (const one of all) {
    const group = groups.get(by(one));
    if (group) group.push(one);
    else groups.set(by(one), [one]);
  }
  return groups;
}

function heldBy(entries: Iterable<Entry>) {
  const held = new Set<string>();
  for (const { links, decision } of entries) {
    for (const { id_vendor } of links) held.add(String(id_vendor));
    if (typeof decision === 'object') held.add(decision.id);
  }
  return held;
}

import { computed, signal } from '@angular/core';
import { joinTexts } from '@/app/format';

type Id = number | string;

/** A resident, a unit or an access profile, on either side of a bulk pairing. */
export interface BulkRecord {
  id_user_unit?: Id;
  id_unit?: Id;
  id_access_profile?: Id;
  id_division?: Id;
  name?: string | null;
  surname?: string | null;
  division?: string | null;
  division_name?: string | null;
  unit_name?: string | null;
  email?: string | null;
  phones?: { number?: string }[] | null;

  is_linked?: boolean;
  link?: { id_vendor?: Id; id_gateway?: Id } | null;
  /** The resident or unit that it probably belongs to. For access profiles it only tells that there is something. */
  suggested?: Id | boolean | null;
  /** The unit in which a resident of the external system probably lives. */
  id_gateway?: Id | null;
  /** The ones that it could belong to. */
  suggestions?: BulkRecord[] | null;
}

type Records = Record<string, BulkRecord> | null;

/** Both sides of a pairing, with what is stored and proposed: the answer to a load, and to a save. */
export interface BulkLists {
  /** The external system's records. */
  vendor?: Records;
  /** The platform's. */
  gateway?: Records;
  count_link?: number;
  count_vendor?: number;
}

export interface BulkMatching {
  /** The side whose records are paired, each with one of the other side, and the fields with their ids. */
  side: 'gateway' | 'vendor';
  id: 'id_user_unit' | 'id_unit';
  choiceId: 'id_user_unit' | 'id_unit' | 'id_access_profile';
  /** The id of the record that the system proposes. `namedBy` is the one that names the row as its own. */
  proposal?: (row: BulkRecord, namedBy?: string) => Id | boolean | null | undefined;
  /** Each record of the other side belongs to one row. The system creates those that it lacks. */
  oneToOne?: boolean;
}

export type BulkStatus = 'compatibilized' | 'suggested' | 'unassigned';

/** Stands for a record that the external system is to create. */
const NEW = '-1';
const NONE = '';

/** Pairs many records at a time. The system proposes, the user decides, and one request saves it all. */
export class BulkPairing {
  readonly lists = signal<BulkLists>({});
  readonly rows = computed(() => Object.values(this.lists()[this.matching.side] ?? {}).filter(row => this.idOf(row)));
  private readonly choices = computed(() => {
    const others = Object.values(this.lists()[this.matching.side === 'gateway' ? 'vendor' : 'gateway'] ?? {});
    const choices = new Map(others.map(choice => [this.choiceIdOf(choice), choice]));
    choices.delete(NONE);
    return choices;
  });

  /** The records of the other side that name a row as their own: their ids, by the row's id. */
  private readonly namedBy = computed(() => {
    const open = [...this.choices()].filter(([, { is_linked }]) => !is_linked);
    return new Map(open.map(([id, { suggested }]) => [String(suggested), id]));
  });

  /** What the user has chosen, by the rows' ids. With "none" a row stays as it is. */
  private readonly decisions = signal(new Map<string, string>());
  /** What a save pairs: what the user has chosen, and the proposals on which nothing has been decided. */
  readonly plans = computed(() => {
    const { oneToOne } = this.matching;
    const decisions = this.decisions();
    const taken = new Set(oneToOne ? decisions.values() : []);
    const plans = new Map<BulkRecord, BulkRecord | 'new'>();
    for (const row of this.rows()) {
      const decision = decisions.get(this.idOf(row));
      const id = decision ?? (row.is_linked ? NONE : this.proposalFor(row));
      const choice = id === NEW ? 'new' : this.choices().get(id);
      if (!choice || (decision === undefined && taken.has(id))) continue;
      if (oneToOne) taken.add(id);
      plans.set(row, choice);
    }
    return plans;
  });

  constructor(readonly matching: BulkMatching) {}

  statusOf(row: BulkRecord): BulkStatus {
    const isDecided = this.decisions().has(this.idOf(row));
    const isPlanned = this.plans().has(row);
    if (row.is_linked || (isDecided && isPlanned)) return 'compatibilized';
    // The user may have given the proposed record to another row.
    const isSuggested = this.matching.proposal ? isPlanned : row.suggested;
    return !isDecided && isSuggested ? 'suggested' : 'unassigned';
  }

  /** What the row is paired with, or will be. Undefined also when that is gone. */
  partnerOf(row: BulkRecord): BulkRecord | 'new' | undefined {
    return this.plans().get(row) ?? this.choices().get(this.storedOf(row));
  }

  /** What can be chosen for some rows, and what the system proposes of that. Nobody can who is already another's. */
  choicesFor(rows: BulkRecord[]): { choices: BulkRecord[]; proposals: BulkRecord[] } {
    const others = this.matching.oneToOne ? this.rows().filter(row => !rows.includes(row)) : [];
    const held = new Set(others.map(row => this.storedOf(row)));
    const suggested = new Set(rows.flatMap(({ suggestions }) => suggestions ?? []).map(one => this.choiceIdOf(one)));
    const free = [...this.choices()].filter(([id]) => !held.has(id));
    const proposed = free.filter(([id]) => suggested.has(id));
    return { choices: free.map(([, choice]) => choice), proposals: proposed.map(([, choice]) => choice) };
  }

  /** The last choice counts, for the rows and, where it can belong to one only, for the record. */
  choose(rows: BulkRecord[], choice: BulkRecord | 'new'): void {
    const chosen = choice === 'new' ? NEW : this.choiceIdOf(choice);
    const isTaken = this.matching.oneToOne && chosen !== NEW;
    const decisions = new Map([...this.decisions()].filter(([, other]) => !isTaken || other !== chosen));
    for (const row of rows) decisions.set(this.idOf(row), this.storedOf(row) === chosen ? NONE : chosen);
    this.decisions.set(decisions);
  }

  /** Leaves rows as they are stored. */
  drop(rows: BulkRecord[]): void {
    this.decisions.update(decisions => new Map([...decisions, ...rows.map(row => [this.idOf(row), NONE] as const)]));
  }

  /** The planned pairs, as the system takes them. */
  body(): object {
    const { side, id, choiceId } = this.matching;
    const pairs = [...this.plans()].map(([row, choice]) => {
      const [own, other] = [row[id], choice === 'new' ? NEW : choice[choiceId]];
      const [id_vendor, id_gateway] = side === 'vendor' ? [own, other] : [other, own];
      return [`${own}-${other}`, { id_vendor, id_gateway }];
    });
    return Object.fromEntries(pairs) as object;
  }

  /** Takes over what there is now. What the user has decided stays, unless others have paired it meanwhile. */
  load(lists: BulkLists | null): void {
    const storedOf = () => new Map(this.rows().map(row => [this.idOf(row), this.storedOf(row)]));
    const before = storedOf();
    this.lists.set(lists ?? {});
    const now = storedOf();
    const held = new Set(this.matching.oneToOne ? now.values() : []);
    held.delete(NONE);
    this.decisions.update(
      decisions => new Map([...decisions].filter(([id, other]) => now.get(id) === before.get(id) && !held.has(other))),
    );
  }

  /** Takes over the answer to a save. What the user did not want is not proposed again. */
  saved(lists: BulkLists | null): void {
    this.lists.set(lists ?? {});
    this.decisions.update(decisions => new Map([...decisions].filter(([, choice]) => choice === NONE)));
  }

  private idOf(row: BulkRecord) {
    return String(row[this.matching.id] ?? NONE);
  }

  private choiceIdOf(choice: BulkRecord) {
    return String(choice[this.matching.choiceId] ?? NONE);
  }

  private proposalFor(row: BulkRecord) {
    return String(this.matching.proposal?.(row, this.namedBy().get(this.idOf(row))) || NONE);
  }

  private storedOf(row: BulkRecord) {
    const { is_linked, link } = row;
    if (!is_linked) return NONE;
    // Of some pairs the system tells only what it proposed.
    return String((this.matching.side === 'vendor' ? link?.id_gateway : link?.id_vendor) || this.proposalFor(row));
  }
}

/** "Ana Souza - Bloco A - 101", or "101 - Bloco A" for a unit. What has no name has its id. */
export function describe(record: BulkRecord): string {
  const { name, surname, division, division_name, unit_name } = record;
  const id = record.id_user_unit ?? record.id_unit ?? record.id_access_profile;
  return joinTexts([joinTexts([name, surname], ' ') || id, division_name ?? division, unit_name]);
}

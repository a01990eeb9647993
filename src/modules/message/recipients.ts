import { type WritableSignal, computed, signal } from '@angular/core';
import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';

/** The kinds of recipients, by the names that the platform gives their lists. `portal_groups` are divisions. */
export type RecipientKind = 'users' | 'providers' | 'groups' | 'portal_groups';

/** How a recipient is shown. Groups and divisions have no photo. */
export interface RecipientEntry {
  name: string;
  photo?: string;
}

interface Recipient extends RecipientEntry {
  kind: RecipientKind;
  id: number;
}

/** The recipients as the platform gets them: their ids and, in the same order, what is shown of them. */
export interface RecipientsRecord extends Record<RecipientKind, number[]> {
  all_users: boolean;
  manager: boolean;
  /** The manager, who has no id, comes after the other people. */
  selecteds: Record<'users' | 'providers', RecipientEntry[]> & Record<'groups' | 'portal_groups', string[]>;
}

/** To whom a new message goes. The pages that choose them share it, and follow what it answers. */
export class MessageRecipients {
  readonly #chosen: WritableSignal<Recipient[]>;
  /** True for a manager who is addressed together with everybody, and so not shown. */
  readonly #manager: WritableSignal<RecipientEntry | boolean>;
  readonly #all: WritableSignal<boolean>;

  readonly record = computed((): RecipientsRecord => {
    const of = (kind: RecipientKind) => this.#chosen().filter(one => one.kind === kind);
    const ids = (kind: RecipientKind) => of(kind).map(({ id }) => id);
    const names = (kind: RecipientKind) => of(kind).map(({ name }) => name);
    const people = (kind: RecipientKind) => of(kind).map(({ name, photo }) => ({ name, photo }));
    const manager = this.#manager();
    return {
      all_users: this.#all(),
      manager: !!manager,
      users: ids('users'),
      providers: ids('providers'),
      groups: ids('groups'),
      portal_groups: ids('portal_groups'),
      selecteds: {
        users: [...people('users'), ...(typeof manager === 'object' ? [manager] : [])],
        providers: people('providers'),
        groups: names('groups'),
        portal_groups: names('portal_groups'),
      },
    };
  });

  constructor(record: Partial<RecipientsRecord> = {}) {
    const { all_users = false, manager = false, users = [], selecteds } = record;
    const read = (kind: RecipientKind) =>
      (record[kind] ?? []).map((id, i): Recipient => {
        const shown = selecteds?.[kind]?.[i] ?? '';
        return { kind, id, ...(typeof shown === 'object' ? shown : { name: shown }) };
      });
    this.#chosen = signal((['users', 'providers', 'groups', 'portal_groups'] as const).flatMap(read));
    this.#manager = signal(manager && (selecteds?.users[users.length] ?? true));
    this.#all = signal(all_users);
  }

  static of(to: MessageRecipients | Partial<RecipientsRecord>): MessageRecipients {
    return to instanceof MessageRecipients ? to : new MessageRecipients(to);
  }

  has(kind: RecipientKind, id: number): boolean {
    return this.#chosen().some(isIt(kind, id));
  }

  add(kind: RecipientKind, id: number, { name, photo }: RecipientEntry): void {
    this.#chosen.update(all => (all.some(isIt(kind, id)) ? all : [...all, { kind, id, name, photo }]));
  }

  remove(kind: RecipientKind, id: number): void {
    const isGone = isIt(kind, id);
    this.#chosen.update(all => all.filter(one => !isGone(one)));
  }

  toggle(kind: RecipientKind, id: number, entry: RecipientEntry): void {
    if (this.has(kind, id)) this.remove(kind, id);
    else this.add(kind, id, entry);
  }

  /** Addresses the manager, or no longer. */
  setManager(manager?: RecipientEntry | null): void {
    this.#manager.set(manager ? { name: manager.name, photo: manager.photo } : false);
  }

  /** Addresses everybody, who the manager belongs to, or no longer. Whoever else was chosen stays chosen. */
  setAll(all: boolean): void {
    this.#manager.set(all);
    this.#all.set(all);
  }

  /** The recipients as one line of text. */
  toString(): string {
    return this.names().join(', ');
  }

  names(): string[] {
    const { all_users, selecteds } = this.record();
    const { providers, groups, portal_groups, users } = selecteds;
    const names = (entries: RecipientEntry[]) => entries.map(({ name }) => name);
    return [
      ...names(providers),
      ...groups,
      ...(all_users ? [t('modules.message.form.to_options.all_users_unit')] : [...portal_groups, ...names(users)]),
    ];
  }
}

const isIt = (kind: RecipientKind, id: number) => (one: Recipient) => one.kind === kind && isSameId(one.id, id);

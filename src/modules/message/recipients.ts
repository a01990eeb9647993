import { signal } from '@angular/core';
import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';

/** The kinds of recipients, by the names that the platform gives their lists. `portal_groups` are divisions. */
export type RecipientKind = 'users' | 'providers' | 'groups' | 'portal_groups';

/** How a recipient is shown. Groups and divisions have no photo. */
export interface RecipientEntry {
  name: string;
  photo?: string;
}

/**
 * To whom a new message goes. The fields are what the platform gets; they are changed by the operations only, so that
 * everybody who gets the message is shown, and nobody else. Templates and computed values follow what its
 * operations answer.
 */
export class MessageRecipients {
  all_users = false;
  manager = false;
  /** The ids, each once. */
  readonly users: number[] = [];
  readonly providers: number[] = [];
  readonly groups: number[] = [];
  readonly portal_groups: number[] = [];
  /** What is shown of them, in the order of the ids. The manager, who has none, comes after the other people. */
  readonly selecteds = {
    users: [] as RecipientEntry[],
    providers: [] as RecipientEntry[],
    groups: [] as string[],
    portal_groups: [] as string[],
  };
  readonly #changes = signal(0);

  /** The recipients that a plain record with the same fields names. Both share their lists. */
  static of(record: Partial<MessageRecipients> = {}): MessageRecipients {
    return record instanceof MessageRecipients ? record : Object.assign(new MessageRecipients(), record);
  }

  has(kind: RecipientKind, id: number): boolean {
    this.#changes();
    return this.placeOf(kind, id) >= 0;
  }

  hasManager(): boolean {
    this.#changes();
    return this.manager;
  }

  hasAll(): boolean {
    this.#changes();
    return this.all_users;
  }

  add(kind: RecipientKind, id: number, { name, photo }: RecipientEntry): void {
    if (this.placeOf(kind, id) >= 0) return;
    const entry = kind === 'users' || kind === 'providers' ? { photo, name } : name;
    (this.selecteds[kind] as unknown[]).splice(this[kind].length, 0, entry);
    this[kind].push(id);
    this.changed();
  }

  remove(kind: RecipientKind, id: number): void {
    const index = this.placeOf(kind, id);
    if (index < 0) return;
    this[kind].splice(index, 1);
    this.selecteds[kind].splice(index, 1);
    this.changed();
  }

  toggle(kind: RecipientKind, id: number, entry: RecipientEntry): void {
    if (this.placeOf(kind, id) >= 0) this.remove(kind, id);
    else this.add(kind, id, entry);
  }

  /** Addresses the manager, or no longer. */
  setManager(manager?: RecipientEntry | null): void {
    this.manager = !!manager;
    const entries = manager ? [{ photo: manager.photo, name: manager.name }] : [];
    this.selecteds.users.splice(this.users.length, 1, ...entries);
    this.changed();
  }

  /** Addresses everybody, who the manager belongs to, or no longer. Whoever else was chosen stays chosen. */
  setAll(all: boolean): void {
    this.setManager(null);
    this.manager = this.all_users = all;
    this.changed();
  }

  /** The recipients as one line of text. */
  toString(): string {
    this.#changes();
    const { providers, groups, portal_groups, users } = this.selecteds;
    const names = (entries: RecipientEntry[]) => entries.map(({ name }) => name);
    return [
      ...names(providers),
      ...groups,
      ...(this.all_users ? [t('modules.message.form.to_options.all_users_unit')] : [...portal_groups, ...names(users)]),
    ].join(', ');
  }

  private placeOf(kind: RecipientKind, id: number) {
    return this[kind].findIndex(other => isSameId(other, id));
  }

  private changed(): void {
    this.#changes.update(changes => changes + 1);
  }
}

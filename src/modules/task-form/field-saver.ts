import { computed, signal } from '@angular/core';
import { type ApiError, getErrorMessage, isSessionRefused } from '@/providers/page.provider';
import type { CustomFormField } from './custom-form-field';
import type { CustomFormFileValue } from './records';

/** How long a field shows that it was saved, in milliseconds. */
const NEWS = 1000;

/** How a task's fields reach the platform. */
export interface SaverOptions {
  /** Gives what the platform holds then. */
  save(key: string, value: unknown): Promise<unknown>;
  /** What the platform holds of the task's fields by now, by their keys. */
  load(): Promise<Record<string, unknown>>;
  /** Tells the user of a value that was not saved. */
  tell(error: unknown): unknown;
}

/** Saves a field of a task by itself, one request at a time. What is committed meanwhile goes next. */
export class FieldSaver {
  readonly saving = signal(false);
  /** For a moment after it was saved. */
  readonly saved = signal(false);
  /** Why the platform does not have the value, when that is for no fault of its own. */
  readonly failed = signal('');
  /** What the platform has against the field's value. */
  readonly errors = signal<string[]>([]);
  /** What the platform holds. */
  readonly stored = signal<unknown>(null);
  readonly changed = computed(() => !isSameValue(this.field.value(), this.stored()));
  /** What the user has entered and could not save, where the field shows what others have written since. */
  readonly own = signal<{ value: unknown; isTold?: boolean } | undefined>(undefined);
  /** Files that are on their way to the platform and will join the value. Settles with whether they have arrived. */
  readonly upload = signal<Promise<boolean> | undefined>(undefined);

  /** What the platform held before the saves that failed, and what they sent. Anything else there is somebody else's. */
  private known: unknown[] = [];
  private next?: { value: unknown; quiet: boolean };
  private work?: Promise<boolean>;

  constructor(
    private readonly field: CustomFormField,
    private readonly options: SaverOptions,
  ) {
    this.stored.set(field.control!.value);
    field.control!.valueChanges.subscribe(() => {
      this.errors.set([]);
      this.failed.set('');
      // A text is saved once the user has left it, a choice at once.
      if (field.kind !== 'input') void this.commit();
    });
  }

  /**
   * Saves the value if it is a new one. Gives whether the platform now has what the field shows. With `quiet` the user is
   * not told when that fails. What could not be saved takes no place of what others have written since.
   */
  commit(quiet = false): Promise<boolean> {
    if (!this.field.shown()) return Promise.resolve(true);
    this.next = { value: this.field.control!.value, quiet };
    return (this.work ??= this.saveAll());
  }

  /** The same, once files that are on their way have arrived. */
  settle(): Promise<boolean> {
    return this.upload()?.then(arrived => arrived && this.commit()) ?? this.commit();
  }

  /** Puts back what the user has entered, now that they have seen what others have written. */
  restore(value: unknown): void {
    this.own.set(undefined);
    this.field.set(value);
    if (this.field.kind === 'input') void this.commit();
  }

  /** Takes over what the platform holds by now, but never in the place of what the user has just changed. */
  refresh(stored: unknown): void {
    const value = this.field.read(stored);
    const isNews = !this.changed() && !this.saving() && !isSameValue(value, this.stored());
    this.stored.set(value);
    if (isNews) this.field.control!.setValue(value);
    if (this.changed()) return;
    // Only the answer had got lost.
    this.known = [];
    this.failed.set('');
  }

  /** Goes on where that of an earlier form of the task has left off. */
  takeOver({ changed, field, known, own }: FieldSaver): void {
    this.known = known;
    this.own.set(own());
    if (changed()) this.field.control!.setValue(field.control!.value);
  }

  /** Whether others have written this since the value could not be saved. */
  private isOvertaken(held: unknown) {
    const isOurs = (value: unknown) => isSameValue(toPlain(value), toPlain(held));
    return !!this.known.length && ![...this.known, this.field.value()].some(isOurs);
  }

  private giveWay(held: unknown) {
    const value = this.field.value();
    this.known = [];
    this.stored.set(held);
    this.field.control!.setValue(held);
    this.own.set({ value });
    // Setting the value has asked for another save. That would find nothing new and report success.
    this.next = undefined;
  }

  private async saveAll() {
    let accepted = true;
    while (this.next) {
      const { value, quiet } = this.next;
      this.next = undefined;
      accepted = await this.save(value, quiet);
    }
    this.work = undefined;
    return accepted;
  }

  private async save(value: unknown, quiet: boolean) {
    this.failed.set('');
    const isFiles = this.field.kind === 'files';
    // Files that could not be saved have been taken back.
    if ((isFiles || !this.known.length) && isSameValue(value, this.stored())) return true;
    this.saving.set(true);
    try {
      let before = this.stored();
      if (this.known.length) {
        before = this.field.read((await this.options.load())[this.field.key]);
        if (this.isOvertaken(before)) {
          // Never under the fingers of a user who types on: the field asks again once they have left it.
          if (isSameValue(value, this.field.value())) this.giveWay(before);
          return false;
        }
      }
      this.known.push(before, value);
      // What the platform holds already, it might refuse.
      const held = isSameValue(value, before)
        ? before
        : ((await this.options.save(this.field.key, this.field.toSaved(value))) ?? value);
      // The platform knows more of a file than the phone; texts stay as the user wrote them.
      this.stored.set(isFiles ? held : value);
      if (isFiles && !this.next) this.field.control!.setValue(held);
      this.errors.set([]);
      this.own.set(undefined);
      this.known = [];
      this.saved.set(true);
      setTimeout(() => this.saved.set(false), NEWS);
      return true;
    } catch (error) {
      // A newer value is about to be sent: whether that is saved is what counts.
      if (this.next) return false;
      if (isFiles) {
        this.field.control!.setValue(this.stored());
        // Setting the value has asked for another save. That would find nothing new and report success.
        this.next = undefined;
      }
      this.errors.set(fieldErrors(error));
      this.failed.set(isFiles || this.errors().length ? '' : getErrorMessage(error));
      // A refused token ends the session in any case.
      if (!quiet || isSessionRefused(error)) this.options.tell(error);
      return false;
    } finally {
      this.saving.set(false);
    }
  }
}

const isSameValue = (a: unknown, b: unknown) => JSON.stringify(a ?? null) === JSON.stringify(b ?? null);

/** The platform may write a number its own way, know more of a file, and hold nothing for what is empty. */
function toPlain(value: unknown) {
  if (value === '' || (Array.isArray(value) && !value.length)) return null;
  if (Array.isArray(value)) return value.map((one: Partial<CustomFormFileValue>) => one.file?.uuid ?? one);
  return typeof value === 'string' && /^-?\d+\.\d+$/.test(value) ? String(Number(value)) : value;
}

/** All of them are about the field that was saved, whatever the platform calls it. */
function fieldErrors(error: unknown) {
  const { errors } = (error as { error?: ApiError | null }).error ?? {};
  return Object.values(errors ?? {}).flat();
}

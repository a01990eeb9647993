import { type Signal, type WritableSignal, computed, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, TouchedChangeEvent, Validators } from '@angular/forms';
import { filter } from 'rxjs';
import { toDate } from '@/app/format';
import type { FieldSaver } from './field-saver';
import { inputs } from './inputs';
import type { CustomFormNode, CustomFormOption, CustomFormProps, FieldSourceOption } from './records';

/** What stands in a field for its type. The types of a typed text are the ones of `inputs`. */
const controls = {
  DatePicker: 'date',
  DateTimePicker: 'date',
  TimePicker: 'date',
  RadioField: 'options',
  CheckboxField: 'options',
  ChecklistField: 'select',
  ListSelection: 'select',
  ListSelectionSimple: 'select',
  ListSelectionMultiple: 'select',
  UploadField: 'files',
  Text: 'text',
  ActionButton: 'button',
} as const;

type Control = (typeof controls)[keyof typeof controls] | 'input';

/** A node of a form that the user sees: a field with its value, a text, a button or a group of others. */
export class CustomFormField {
  readonly type: string;
  readonly props: CustomFormProps;
  /** Absent for a group. */
  readonly kind?: Control;
  /** Holds the value as the platform has it, also while the field is hidden. Absent where there is none. */
  readonly control?: FormControl<unknown>;
  readonly value: Signal<unknown>;
  /** Whether what the user chooses is a list. */
  readonly isList: boolean;
  readonly options: WritableSignal<CustomFormOption[]>;
  /** Whether the options could not be loaded. */
  readonly failed = signal(false);

  /** What the rules want: true shows the field, false hides it. */
  readonly ruled = signal<boolean | undefined>(undefined);
  readonly visible = computed(() => !!(this.ruled() ?? this.props.visible ?? !this.kind));
  /** What is hidden hides all that lies in it. */
  readonly shown: Signal<boolean> = computed(() => this.visible() && (this.parent?.shown() ?? true));
  /** Whether a rule has hidden the field, so that it counts as empty. */
  readonly ruledOut: Signal<boolean> = computed(() => this.ruled() === false || (this.parent?.ruledOut() ?? false));

  /** Saves the field by itself, in a task that exists already. */
  saver?: FieldSaver;

  constructor(
    readonly key: string,
    node: CustomFormNode,
    readonly parent: CustomFormField | undefined,
    stored: unknown,
    isNew: boolean,
  ) {
    this.type = node.type.resolvedName;
    this.props = node.props ?? {};
    this.kind = this.type in inputs ? 'input' : controls[this.type as keyof typeof controls];
    this.isList =
      ['CheckboxField', 'ChecklistField', 'UploadField'].includes(this.type) ||
      (this.kind === 'select' && this.takesSeveral(isNew));
    const options = (this.props.options ?? []).map(({ key, value }) => ({ key: String(key), value }));
    this.options = signal(options.filter(({ value }) => value));

    if (!this.kind || this.kind === 'text' || this.kind === 'button') {
      this.value = signal(null);
      return;
    }
    const required = isNew && this.props.required;
    this.control = new FormControl(this.read(stored), required ? Validators.required : null);
    this.value = toSignal(this.control.valueChanges, { initialValue: this.control.value, manualCleanup: true });
    // Whoever opens a date or a list and chooses nothing is told as well that something is wanted.
    if (this.kind === 'input') return;
    this.control.events
      .pipe(filter(event => event instanceof TouchedChangeEvent && event.touched))
      .subscribe(() => this.control!.markAsDirty());
  }

  /** Whether more than one option of a select can be taken. */
  private takesSeveral(isNew: boolean) {
    // In a task that exists already the type says it, unless the platform has the options.
    if (!isNew && !this.hasSource && this.type !== 'ListSelection') return this.type === 'ListSelectionMultiple';
    return !!this.props.multiple;
  }

  /** Whether the platform has the options. */
  get hasSource(): boolean {
    return this.props.sourceType === 'quorvi';
  }

  /** Whether there may be so many of them that they are chosen on a page of their own. */
  get hasPicker(): boolean {
    return this.hasSource && this.type.startsWith('ListSelection');
  }

  /** A change by the user. */
  set(value: unknown): void {
    this.control!.markAsDirty();
    this.control!.setValue(value);
  }

  /** A value as it is saved by itself and as the form's rules see it: no box ticked is no value. */
  toSaved(value: unknown): unknown {
    const isEmpty = Array.isArray(value) && !value.length;
    return isEmpty && ['CheckboxField', 'ChecklistField'].includes(this.type) ? null : value;
  }

  getRuleValue(): unknown {
    const value = this.toSaved(this.control?.value);
    // A number that has been deleted is none.
    const isEmpty = value === '' && ['CurrencyField', 'NumberField'].includes(this.type);
    return this.ruledOut() || isEmpty ? null : (value ?? null);
  }

  /** Whether all that is chosen on a page of its own can be shown by name. */
  isLabelled(): boolean {
    const known = this.options().map(({ key }) => key);
    return this.hasPicker && [this.control!.value ?? []].flat().every(key => known.includes(key as string));
  }

  /** Adds choices of the platform to those that are known, so that what was chosen keeps its label. */
  addOptions(rows: FieldSourceOption[]): void {
    const added = rows.filter(({ label }) => label).map(({ uuid, label }) => ({ key: String(uuid), value: label! }));
    const old = this.options().filter(({ key }) => !added.some(option => option.key === key));
    this.options.set([...old, ...added]);
  }

  /** Reads a stored value: platform and web application write the same one in several ways. */
  read(value: unknown): unknown {
    if (value === null || value === undefined) return null;
    if (Array.isArray(value) && !value.length && !this.isList) return null;
    const stored = value as string | number;
    switch (this.kind) {
      case 'date':
        return this.type === 'TimePicker' ? readTime(String(stored)) : (toDate(String(stored))?.toISOString() ?? null);
      case 'options':
      case 'select':
        // Several may be stored from a time when the field took them: all are shown.
        return this.isList || (Array.isArray(value) && value.length > 1) ? [stored].flat().map(String) : String(stored);
      default:
        return typeof stored === 'number' ? String(stored) : stored;
    }
  }
}

function readTime(text: string) {
  return /^\d\d:\d\d/.test(text) ? text.slice(0, 5) : (toDate(text)?.format('HH:mm') ?? null);
}

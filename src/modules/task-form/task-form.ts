import { signal } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import type { JsonLogicMessage } from '@/components/json-logic-message/json-logic-message.component';
import { path } from '@/providers/api.provider';
import { isSame } from '@/providers/keep-same';
import { CustomFormField } from './custom-form-field';
import { FieldSaver, type SaverOptions } from './field-saver';
import type { CustomForm, CustomFormNode, FieldSourceOption, FormLogicAction } from './records';
import { actionsOf } from './rules';

/**
 * What one rule shows or hides may change what another one does: all are run again until nothing changes, but not for
 * ever.
 */
const MOST_PASSES = 20;

export interface TaskFormOptions {
  /** What the platform holds of a task that exists already, by the fields' keys. */
  stored?: Record<string, unknown> | null;
  /** Has each field save itself. */
  saver?: SaverOptions;
  /** Gives one page of a field's choices at the platform, and whether there are more. */
  loadOptions(path: string, page: number): Promise<{ rows: FieldSourceOption[] | null; more: boolean }>;
}

/**
 * A task's own form at work: its fields in the order in which they are drawn, their values, and its rules, which show,
 * hide and explain fields as values change. Pages get it from `TaskFormProvider`.
 */
export class TaskForm {
  readonly fields: CustomFormField[] = [];
  /** What the rules say about fields. */
  readonly messages = signal<JsonLogicMessage[]>([], { equal: isSame });
  /** The `custom_form` of a new message. Hidden fields keep their values, but are neither wanted nor sent. */
  readonly control;

  private readonly byKey: Map<string, CustomFormField>;

  constructor(
    readonly definition: CustomForm,
    private readonly options: TaskFormOptions,
  ) {
    const nodes = readNodes(definition.data);
    this.add(nodes, nodes['ROOT']?.nodes);
    this.byKey = new Map(this.fields.map(field => [field.key, field]));

    const controls = this.fields.flatMap(({ key, control }) => (control ? [[key, control] as const] : []));
    const values = new FormGroup<Record<string, FormControl<unknown>>>(Object.fromEntries(controls));
    this.control = new FormGroup({ id_form: new FormControl(definition.id_form), values });
    this.followRules();
    values.valueChanges.subscribe(() => this.followRules());
    // What others have chosen has a name, too.
    for (const field of this.fields)
      if (field.hasPicker) field.control!.valueChanges.subscribe(() => void this.loadOptions(field));
    this.loadSources();
  }

  /** Loads the choices that the platform has, as they are now. */
  loadSources(): void {
    for (const field of this.fields) if (field.hasSource) void this.loadOptions(field);
  }

  /** The path of a field's choices at the platform. */
  sourceOf({ key }: CustomFormField): string {
    return path`flow/${this.definition.id_flow}/form/${this.definition.id_form}/field/${key}/source`;
  }

  /** Loads the choices of a field, or of one with a picker the labels of what is chosen. */
  async loadOptions(field: CustomFormField): Promise<void> {
    field.failed.set(false);
    try {
      for (let page = 1, more = true; more && !field.isLabelled(); page++) {
        const answer = await this.options.loadOptions(this.sourceOf(field), page);
        if (page === 1 && answer.rows && !field.hasPicker) field.options.set([]);
        field.addOptions(answer.rows ?? []);
        more = answer.more;
      }
    } catch {
      field.failed.set(true);
    }
  }

  /** Saves every field that is not saved yet. Gives whether the platform has them all. */
  async settle(): Promise<boolean> {
    const accepted = await Promise.all(this.fields.map(async ({ saver }) => saver?.settle() ?? true));
    return accepted.every(Boolean);
  }

  /** Takes over what the platform holds by now. What the user has changed and not saved yet stays. */
  refresh(stored: Record<string, unknown>): void {
    for (const { key, saver } of this.fields) saver?.refresh(stored[key]);
  }

  /** Shows at its fields what the platform has against them. */
  refuse(errors?: Record<string, string[]> | null): void {
    for (const [key, messages] of Object.entries(errors ?? {})) this.byKey.get(key)?.saver?.errors.set(messages);
  }

  /** Keeps what the user has changed in an earlier form of the task and not saved yet. */
  takeOver(earlier: TaskForm): void {
    for (const { key, type, saver } of earlier.fields) {
      const field = this.byKey.get(key);
      if (saver && field?.type === type) field.saver!.takeOver(saver);
    }
  }

  /** The fields inside a node come before it. */
  private add(nodes: Record<string, CustomFormNode>, keys?: string[] | null, parent?: CustomFormField) {
    const { stored, saver } = this.options;
    for (const key of keys ?? []) {
      const node = nodes[key];
      // A new task can't be moved yet.
      const left = saver ? ['Container'] : ['Container', 'ActionButton'];
      if (!node?.type || left.includes(node.type.resolvedName)) continue;
      const field = new CustomFormField(key, node, parent, stored?.[key], !saver);
      if (saver && field.control) field.saver = new FieldSaver(field, saver);
      this.add(nodes, node.nodes, field);
      this.fields.push(field);
    }
  }

  private followRules() {
    const rules = (this.definition.form_logic ?? []).filter(({ active }) => active);
    let actions: FormLogicAction[] = [];
    const state = () => this.fields.map(({ ruled }) => ruled()).join();
    for (let pass = 0, before; pass < MOST_PASSES && before !== state(); pass++) {
      before = state();
      const values = Object.fromEntries(this.fields.map(field => [field.key, field.getRuleValue()]));
      actions = rules.flatMap(rule => actionsOf(rule, values));
      for (const { type, fields } of actions) if (type !== 'message') this.toggle(fields, type === 'show');
    }
    this.messages.set(
      actions
        .filter(({ type }) => type === 'message')
        .flatMap(({ fields, message_type: type = '', message = '' }) =>
          fields.map(field => ({ field, type, message })),
        ),
    );
    for (const { control, shown } of this.fields) {
      if (control && control.enabled !== shown()) control[shown() ? 'enable' : 'disable']({ emitEvent: false });
    }
  }

  private toggle(keys: string[], show: boolean) {
    for (const key of keys) {
      const field = this.byKey.get(key);
      // Nothing appears alone in a group that is hidden.
      if (field && !(show && field.kind && field.parent?.visible() === false)) field.ruled.set(show);
    }
  }
}

function readNodes(data: string): Record<string, CustomFormNode> {
  try {
    return JSON.parse(data || '{}') as Record<string, CustomFormNode>;
  } catch (error) {
    console.error(error);
    return {};
  }
}

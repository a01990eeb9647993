import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { Navigation } from '@/app/navigation';
import type { PageName } from '@/app/pages';
import { isSameId } from '@/app/same-id';
import { ItemButton } from '../item-button/item-button.component';
import { linkControl } from '../item-error/form-controls';

/**
 * A field whose value is chosen on another page, which opens as a modal and hands back the chosen record:
 *
 *     <q-item-select-page
 *       name="id_user" textField="name" label="Pessoa"
 *       component="user-unit-view-from-unit" [optionsToComponent]="{ id_unit, 'list-mode-selector': true }"
 *     />
 */
@Component({
  selector: 'q-item-select-page',
  imports: [ItemButton],
  template: `<q-item-button [label]="label()" [text]="text()" icon="search-outline" (click)="selectOpen()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemSelectPage {
  /** The control, and the field of the chosen record that it takes. */
  readonly name = input.required<string>();
  readonly label = input.required<string>();
  /** The field of the chosen record that is shown. Its name stands in for an empty one. */
  readonly textField = input.required<string>();
  /** A control that takes this text, where the platform wants it too. */
  readonly textName = input('');
  readonly component = input.required<PageName>();
  readonly optionsToComponent = input<object>({ 'list-mode-selector': true, 'visitant_type': 'ServiceProvider' });

  /** What the control holds from the start. */
  readonly record = input<object | null>();

  private readonly navigation = inject(Navigation);
  private readonly field = linkControl(this.name);
  private readonly textControl = linkControl(this.textName).control;
  private readonly chosen = linkedSignal(() => (this.record() ?? {}) as Record<string, unknown>);
  /** Nothing once the field has been emptied or the page has given it another value. */
  protected readonly text = computed(() => {
    const chosen = this.chosen();
    const isHeld = isSameId(chosen[this.name()] as string, this.field.value() as string);
    return isHeld ? ((chosen[this.textField()] || chosen['name']) as string) : '';
  });

  protected async selectOpen(): Promise<void> {
    const record = await this.navigation.openModal(this.component(), this.optionsToComponent()).closed;
    if (!record) return;
    this.chosen.set(record as Record<string, unknown>);
    const control = this.field.control();
    control?.setValue(this.chosen()[this.name()]);
    control?.markAsDirty();
    this.textControl()?.setValue(this.chosen()[this.textField()]);
  }
}

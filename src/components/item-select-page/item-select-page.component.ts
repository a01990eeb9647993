import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ControlContainer } from '@angular/forms';
import { EMPTY, startWith, switchMap } from 'rxjs';
import { Navigation } from '../../app/navigation';
import type { PageName } from '../../app/pages';
import { ItemButton } from '../item-button/item-button.component';
import { findControls } from '../item-error/item-error.component';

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
  /** The field of the chosen record that is shown. */
  readonly textField = input.required<string>();
  readonly component = input.required<PageName>();
  readonly optionsToComponent = input<object>({ 'list-mode-selector': true, 'visitant_type': 'ServiceProvider' });

  private readonly navigation = inject(Navigation);
  private readonly container = inject(ControlContainer);
  private readonly control = computed(() => findControls(this.container.control, this.name())[0]);
  private readonly value = toSignal(
    toObservable(this.control).pipe(
      switchMap(control => control?.valueChanges.pipe(startWith(control.value as unknown)) ?? EMPTY),
    ),
  );
  private readonly chosen = signal<Record<string, unknown>>({});
  /** Nothing once the field has been emptied or the page has given it another value. */
  protected readonly text = computed(() => {
    const chosen = this.chosen();
    return chosen[this.name()] === this.value() ? (chosen[this.textField()] as string) : '';
  });

  protected async selectOpen(): Promise<void> {
    const record = await this.navigation.openModal(this.component(), this.optionsToComponent()).closed;
    if (!record) return;
    this.chosen.set(record as Record<string, unknown>);
    this.control()?.setValue(this.chosen()[this.name()]);
    this.control()?.markAsDirty();
  }
}

/*
 * Draws a row of tab buttons and keeps the chosen value in a two-way model. Clicks and the arrow
 * keys both end in the same method, which sets the value and may scroll the page to its top. After
 * a render, an effect brings the selected button into view when there are four parts or more.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  inject,
  input,
  model,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

export interface Part<V> {
  /**
   * Must differ from part to part: buttons are tracked by it, and it decides which one is
   * selected.
   */
  value: V;
  label: string;
  icons?: string[];
  /** The icons say it all: the label is for those who can't see them. */
  iconsOnly?: boolean;
  disabled?: boolean;
}

/** Chooses which part of a page is shown: `<q-segment [parts]="parts" [(value)]="part" />`, often in a toolbar. */
@Component({
  selector: 'q-segment',
  imports: [IonIcon],
  template: `
    @for (part of parts(); track part.value) {
      <button
        type="button"
        role="tab"
        [attr.aria-label]="part.iconsOnly ? part.label : null"
        [attr.aria-selected]="part.value === value()"
        [disabled]="part.disabled"
        (click)="choose(part.value)"
      >
        @for (icon of part.icons; track icon) {
          <ion-icon aria-hidden="true" [name]="icon" />
        }
        @if (!part.iconsOnly) {
          {{ part.label }}
        }
      </button>
    }
  `,
  styleUrl: './segment.component.css',
  host: {
    'role': 'tablist',
    '[class.secondary]': 'secondary()',
    '(keydown.arrowleft)': 'step(-1)',
    '(keydown.arrowright)': 'step(1)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Segment<V extends string> {
  readonly parts = input.required<Part<V>[]>();
  readonly value = model.required<V | undefined>();
  readonly secondary = input(false, { transform: booleanAttribute });

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    afterRenderEffect(() => {
      // Read just so that the effect runs again when the value changes. It runs after rendering,
      // when aria-selected is already on the new button.
      this.value();
      if (this.parts().length < 4) return;
      const selected = this.element.querySelector<HTMLElement>('[aria-selected=true]');
      selected?.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'center' });
    });
  }

  protected choose(value: V) {
    this.value.set(value);
    // Another part of the page begins at its top.
    if (this.element.closest('ion-content')) return;
    // Reached when the segment lies outside the content, as in a toolbar; the content is then
    // looked up through the page around both.
    void this.element.closest('.ion-page')?.querySelector('ion-content')?.scrollToTop();
  }

  /**
   * Moves among the enabled parts and stops at both ends. With a, b (disabled) and c, a step of 1
   * from a gives c, and another finds nothing. If no enabled part is selected, the index is -1, so
   * 1 leads to the first and -1 nowhere.
   */
  protected step(by: number) {
    const parts = this.parts().filter(({ disabled }) => !disabled);
    const next = parts[parts.findIndex(({ value }) => value === this.value()) + by];
    if (!next) return;
    this.choose(next.value);
    // Disabled parts have buttons too, so the index is taken from the full list and not from the
    // filtered one.
    this.element.querySelectorAll('button')[this.parts().indexOf(next)]!.focus();
  }
}

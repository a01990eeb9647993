import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { t } from '@/app/texts';
import { ItemGroup } from '../item-group/item-group.component';

/**
 * A field whose value is chosen elsewhere: `<q-item-button label="Unidade" [text]="unit()?.name" (click)="choose()" />`. Of
 * several names it takes the list.
 */
@Component({
  selector: 'q-item-button',
  imports: [IonIcon],
  template: `
    <button type="button" [disabled]="disabled()" [attr.aria-describedby]="group?.errorId">
      <span class="label" [class.hidden]="labelHidden()">{{ label() }}</span>
      <span class="text" [class.placeholder]="!shown()">{{ shown() || placeholder() }}</span>
      <ion-icon [name]="icon()" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      display: grid;
      grid-template-columns: 1fr auto;
      align-content: center;
      align-items: center;
      column-gap: 12px;
      width: 100%;
      min-height: 60px;
      padding: 9px 16px;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
    }
    /* The label stands above it. */
    button:has(.hidden) {
      min-height: calc(51px - 0.8rem * 1.3);
      padding-top: 0;
    }
    button:focus {
      outline: none;
    }
    :host:has(:disabled) {
      pointer-events: none;
    }
    .label {
      color: var(--field-label, var(--ink-soft));
      font-size: 0.8rem;
      line-height: 1.3;
    }
    .label:not(.hidden) + .text {
      margin-top: 3px;
    }
    .hidden {
      position: absolute;
      clip-path: inset(50%);
    }
    .text {
      min-height: 1.25em;
      line-height: 1.25;
      overflow-wrap: anywhere;
    }
    .placeholder {
      color: var(--ink-soft);
      opacity: 0.7;
    }
    ion-icon {
      grid-area: 1 / 2 / 3;
      color: var(--ink-soft);
      font-size: 1.35rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemButton {
  readonly label = input<string>();
  /** The page shows the label itself: here it is only read out. */
  readonly labelHidden = input(false, { transform: booleanAttribute });
  readonly text = input<string | string[]>();
  readonly placeholder = input<string>();
  readonly icon = input('chevron-forward');
  readonly disabled = input(false, { transform: booleanAttribute });

  /** Of many names the first ones, and how many others there are. */
  protected readonly shown = computed(() => {
    const text = this.text();
    if (!Array.isArray(text)) return text;
    const others = text.length > 4 ? text.length - 3 : 0;
    const names = text.slice(0, text.length - others).join(', ');
    return others ? `${names} ${t('components.item-button.others', { count: others })}` : names;
  });

  protected readonly group = inject(ItemGroup, { optional: true });
}

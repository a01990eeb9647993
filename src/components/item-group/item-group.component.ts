import {
  type AfterContentChecked,
  ChangeDetectionStrategy,
  Component,
  type DoCheck,
  ElementRef,
  ViewEncapsulation,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';
import { ItemError } from '../item-error/item-error.component';
import { type JsonLogicMessage, JsonLogicMessages } from '../json-logic-message/json-logic-message.component';

type Field = HTMLElement &
  Pick<HTMLIonInputElement, 'clearOnEdit'> &
  Pick<HTMLIonSelectElement, 'cancelText' | 'compareWith' | 'errorText' | 'labelPlacement' | 'okText'>;

let ids = 0;

/**
 * A field of a form: it draws the frame, marks the field when it is invalid and says below it what is wrong. Labels lie
 * above their values, and beside radio buttons; selects say "Cancelar" and "Confirmar" and know an id however it is
 * written, unless the page sets something else.
 *
 *     <form [formGroup]="form" (ngSubmit)="save()">
 *       <q-item-group name="email">
 *         <ion-input formControlName="email" label="E-mail" type="email" autocomplete="email" />
 *       </q-item-group>
 *       <q-item-group name="unit">
 *         <ion-select formControlName="unit" label="Unidade">…</ion-select>
 *       </q-item-group>
 *       <q-send-button [labelOriginal]="'common.save' | t" />
 *     </form>
 *
 *     readonly form = inject(NonNullableFormBuilder).group({ email: ['', Validators.required], unit: [0] });
 *     save() {
 *       return this.pageProvider.create('user', this.form, () => this.nav.close());
 *     }
 *
 * The button sends on Enter too, and shows what the form is waiting for. Without a name the group is just the frame.
 */
@Component({
  selector: 'q-item-group',
  imports: [ItemError, JsonLogicMessages],
  template: `
    <div class="q-field" [class.q-invalid]="invalid() || error.invalid()"><ng-content /></div>
    <q-item-error #error [id]="errorId" [name]="name()" />
    <q-json-logic-message [name]="name()" [jsonLogicMessages]="jsonLogicMessages()" />
  `,
  styleUrl: './item-group.component.css',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemGroup implements AfterContentChecked, DoCheck {
  /** The field's control: at the top of the form or in a group inside it. */
  readonly name = input<string>();
  readonly jsonLogicMessages = input<JsonLogicMessage[]>([]);
  /** Marks the field although its control has nothing against it: the platform has. */
  readonly invalid = input(false);

  readonly errorId = `q-item-error-${ids++}`;
  private readonly error = viewChild(ItemError);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngDoCheck(): void {
    this.error()?.ngDoCheck();
  }

  ngAfterContentChecked(): void {
    for (const field of this.element.querySelectorAll<Field>('ion-input, ion-textarea, ion-select, ion-radio')) {
      // The button of a select can't refer to the texts below it: Ionic describes it with these, unseen. It only does so if
      // there is one by the time the field turns invalid.
      if (field.tagName === 'ION-SELECT') field.errorText = this.error()?.texts().join(' ') || ' ';
      if (field.hasAttribute('q-ready')) continue;
      field.setAttribute('q-ready', '');
      if (field.tagName === 'ION-RADIO') {
        Object.assign(field, { labelPlacement: 'end', justify: 'start' });
        continue;
      }
      field.setAttribute('aria-describedby', this.errorId);
      if (field.labelPlacement === 'start') field.labelPlacement = 'stacked';
      if (field.tagName === 'ION-INPUT') {
        // A wrong password can be mended: it is not emptied by the first key.
        field.clearOnEdit ??= false;
      } else if (field.tagName === 'ION-TEXTAREA') {
        Object.assign(field, { autocapitalize: 'sentences', spellcheck: true });
      } else {
        if (field.cancelText === 'Cancel') field.cancelText = t('common.cancel');
        if (field.okText === 'OK') field.okText = t('common.confirm');
        field.compareWith ??= (one, other) => one === other || (typeof one !== 'object' && isSameId(one, other));
      }
    }
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TextPipe } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { ItemSelectPage } from '@/components/item-select-page/item-select-page.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { SessionProvider } from '@/providers/session.provider';
import type { AccessControlDevice } from './records';

/**
 * The page from which a credential is taken at a reader. Where its form has an `id_user_unit`, the user chooses the
 * resident for whom it is.
 */
@Component({
  selector: 'q-reader-form',
  imports: [Fields, Header, IonContent, IonIcon, ItemGroup, ItemSelectPage, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="title()" />
    <ion-content class="ion-padding">
      <p class="notice">
        <ion-icon aria-hidden="true" name="alert-circle" />
        <span>
          {{ 'modules.access-key.tag.form.text' | t }} <strong>{{ device().name_device }}</strong>
          {{ 'modules.access-key.tag.form.text-after' | t }}.
        </span>
      </p>
      <form [formGroup]="form()" (ngSubmit)="submit()">
        <q-fields [fields]="fields()" />
        @if (form().get('id_user_unit')) {
          <q-item-group name="id_user_unit">
            <q-item-select-page
              name="id_user_unit"
              textField="name_with_division_unit"
              component="select-user-unit"
              [label]="person()"
            />
          </q-item-group>
        }
        <q-send-button [labelOriginal]="button()" />
      </form>
    </ion-content>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReaderForm {
  readonly title = input.required<string>();
  readonly device = input.required<AccessControlDevice>();
  readonly form = input.required<FormGroup>();
  readonly fields = input<Field<object>[]>([]);
  readonly button = input<string>();
  /** Takes the credential: the form is complete, and the user stands at the reader. */
  readonly capture = input.required<() => Promise<unknown>>();

  protected readonly person = computed(() => this.session.current()?.portal?.nomenclatures.user_single ?? '');
  private readonly session = inject(SessionProvider);
  private isBusy = false;

  protected async submit() {
    if (this.isBusy || this.form().invalid) return;
    this.isBusy = true;
    await this.capture()().finally(() => (this.isBusy = false));
  }
}

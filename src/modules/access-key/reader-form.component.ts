import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TextPipe } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { ItemSelectPage } from '@/components/item-select-page/item-select-page.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { SessionProvider } from '@/providers/session.provider';
import { type AccessControlDevice, doorName, managesAccess } from './records';

/** At which reader a credential is taken, and for whom. */
export interface Enrolment {
  id_portal: number;
  device: AccessControlDevice;
  /** Without one it is for the user. */
  id_user_unit?: number;
}

/** The page from which a credential is taken at a reader: the user's own, or, for those who manage the access, a resident's. */
@Component({
  selector: 'q-reader-form',
  imports: [Fields, Header, IonContent, IonIcon, ItemGroup, ItemSelectPage, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="title()" />
    <ion-content class="ion-padding">
      <p class="notice">
        <ion-icon aria-hidden="true" name="alert-circle" />
        <span>
          {{ 'modules.access-key.tag.form.text' | t }} <strong>{{ deviceName() }}</strong>
          {{ 'modules.access-key.tag.form.text-after' | t }}.
        </span>
      </p>
      <form [formGroup]="form()" (ngSubmit)="submit()">
        <q-fields [fields]="fields()" />
        @if (forOthers) {
          <q-item-group name="id_user_unit">
            <q-item-select-page
              name="id_user_unit"
              textField="name_with_division_unit"
              component="select-user-unit"
              [label]="portal.nomenclatures.user_single"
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
export class ReaderForm implements OnInit {
  readonly title = input.required<string>();
  readonly device = input.required<AccessControlDevice>();
  /** What else the user has to say. */
  readonly form = input<FormGroup>(new FormGroup({}));
  readonly fields = input<Field<object>[]>([]);
  readonly button = input<string>();
  /** Takes the credential: the form is complete, and the user stands at the reader. Gets what the platform has to know. */
  readonly capture = input.required<(request: Enrolment) => Promise<unknown>>();

  protected readonly deviceName = computed(() => doorName(this.device()));
  protected readonly portal = inject(SessionProvider).portal()!;
  protected readonly forOthers = managesAccess(this.portal);
  private isBusy = false;

  ngOnInit(): void {
    if (this.forOthers) this.form().addControl('id_user_unit', new FormControl(null, Validators.required));
  }

  protected async submit() {
    if (this.isBusy || this.form().invalid) return;
    this.isBusy = true;
    const request = { ...this.form().value, id_portal: this.portal.id_portal, device: this.device() } as Enrolment;
    await this.capture()(request).finally(() => (this.isBusy = false));
  }
}

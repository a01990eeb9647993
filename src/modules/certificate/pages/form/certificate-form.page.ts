import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { unitLabel } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { Certificate } from '@/modules/certificate/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Has the platform issue a certificate for one of the user's units. Hands back its answer: the certificate, if it is there. */
@Component({
  selector: 'certificate-form-page',
  imports: [Empty, Fields, Header, IonContent, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="'modules.certificate.form.title' | t" />
    <ion-content class="ion-padding">
      @if (units().length) {
        <form [formGroup]="form" (ngSubmit)="save()">
          <q-fields [fields]="fields()" />
          <q-send-button />
        </form>
      } @else {
        <q-empty icon="home" [text]="'common.without_unit' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CertificateFormPage {
  readonly nav = inject<Nav<Certificate | null>>(Nav);

  protected readonly form = inject(NonNullableFormBuilder).group({
    id_unit: ['' as number | '', Validators.required],
  });
  protected readonly units = computed(() => this.session.portal()?.units ?? []);
  protected readonly fields = computed((): Field<typeof this.form.value>[] => [
    {
      name: 'id_unit',
      label: this.session.unitWord(),
      options: this.units().map(unit => ({ code: unit.id_unit, label: unitLabel(unit) })),
    },
  ]);

  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);

  protected save(): Promise<boolean> {
    const done = (issued: Certificate | null) =>
      this.pageProvider.modalSuccess(this.nav, t('modules.certificate.form.emit.emit_success'), issued);
    return this.pageProvider.create(path`certificate?id_portal=${this.session.idPortal()!}`, this.form, done);
  }
}

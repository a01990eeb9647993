import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { formatDate } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { type Certificate, titleOf } from '@/modules/certificate/records';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { SessionProvider } from '@/providers/session.provider';

/** A certificate, with the way to its file. */
@Component({
  selector: 'certificate-view-page',
  imports: [Details, Header, IonButton, IonContent, IonIcon, TextPipe],
  template: `
    <q-header [title]="title()" />
    <ion-content class="ion-padding">
      <q-details [rows]="rows()" />
      <ion-button expand="block" color="secondary" (click)="openFile()">
        <ion-icon slot="start" name="download" aria-hidden="true" />
        {{ 'modules.certificate.view.download' | t }}
      </ion-button>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CertificateViewPage {
  readonly certificate = input.required<Certificate>();

  protected readonly title = computed(() => titleOf(this.certificate()));
  protected readonly rows = computed(() => {
    const { unit, type, user, emission_date } = this.certificate();
    return [
      { label: this.session.unitWord(), value: unit?.nameWithDivision },
      { label: t('modules.certificate.view.type'), value: type },
      { label: t('modules.certificate.view.user'), value: user?.name },
      { label: t('modules.certificate.view.emission_date'), value: formatDate(emission_date) },
    ];
  });

  private readonly session = inject(SessionProvider);
  private readonly filesProvider = inject(FilesProvider);

  protected openFile(): Promise<void> {
    return this.filesProvider.openFile(path`certificate/${this.certificate().id_certificate}/file`);
  }
}

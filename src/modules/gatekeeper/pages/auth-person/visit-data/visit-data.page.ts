import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { formatDate } from '@/app/format';
import { t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import type { VisitLog, VisitPrevision } from '@/modules/gatekeeper/records';

/** When somebody has come and gone. */
@Component({
  selector: 'visit-data-page',
  imports: [Details, Header, IonContent],
  template: `
    <q-header [title]="authPerson().visitor" />
    <ion-content>
      @for (rows of visits(); track $index) {
        <q-details [rows]="rows" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class VisitDataPage {
  readonly authPerson = input.required<VisitPrevision>();

  protected readonly visits = computed(() => (this.authPerson().visits ?? []).map(describe));
}

function describe({ entry, exit, vehicle_plate, visitant_company_name, company }: VisitLog) {
  const none = t('modules.gatekeeper.auth-person.view.nullMessage');
  const time = (date?: string | null) => formatDate(date, 'DD/MM/YYYY HH:mm:ss') || none;
  return [
    { label: t('modules.gatekeeper.auth-person.visit-data.entry'), value: time(entry) },
    { label: t('modules.gatekeeper.auth-person.visit-data.exit'), value: time(exit) },
    { label: t('modules.gatekeeper.auth-person.visit-data.vehicle'), value: vehicle_plate || none },
    { label: t('modules.gatekeeper.auth-person.visit-data.company'), value: visitant_company_name || company || none },
  ];
}

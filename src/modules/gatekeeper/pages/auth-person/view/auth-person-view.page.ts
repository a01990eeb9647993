import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { type Flag, isSet } from '@/app/flag';
import { formatDate, joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { isStaff } from '@/app/records';
import { TextPipe, findText, t } from '@/app/texts';
import { type Detail, Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { GatekeeperProvider } from '@/modules/gatekeeper/gatekeeper.provider';
import type { VisitPrevision } from '@/modules/gatekeeper/records';
import { SessionProvider } from '@/providers/session.provider';

/** An authorisation to read. */
@Component({
  selector: 'auth-person-view-page',
  imports: [Details, Header, IonButton, IonContent, TextPipe],
  template: `
    <q-header [title]="authPerson().visitor" />
    <ion-content class="ion-padding">
      <q-details [rows]="rows()" />
      @if (authPerson().visits?.length) {
        <ion-button expand="block" fill="outline" (click)="openVisitData()">
          {{ 'modules.gatekeeper.auth-person.view.visit_data' | t }}
        </ion-button>
      }
      @if (canShare()) {
        <ion-button expand="block" color="secondary" (click)="shareAccessKey()">
          {{ 'modules.gatekeeper.access_key.share_access_key' | t }}
        </ion-button>
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AuthPersonViewPage {
  readonly authPerson = input.required<VisitPrevision>();

  protected readonly canShare = computed(
    () => isSet(this.authPerson().has_access_key) && !this.authPerson().date_canceled,
  );
  protected readonly rows = computed((): Detail[] => {
    const visit = this.authPerson();
    const none = t('modules.gatekeeper.auth-person.view.nullMessage');
    const yesOrNo = (flag: Flag) => t(isSet(flag) ? 'common.yes' : 'common.no');
    const day = joinTexts([formatDate(visit.prevision_start), visit.prevision_hour], ' ');
    const { portal } = this.session;
    const host = isStaff(portal()) ? visit.responsible : undefined;
    return [
      { label: t('modules.gatekeeper.auth-person.view.canceled'), value: formatDate(visit.date_canceled) },
      { label: portal()?.nomenclatures.user_single ?? '', value: host?.name },
      { label: this.session.unitWord(), value: joinTexts([host?.unit, host?.division]) },
      {
        label: t('modules.gatekeeper.auth-person.view.visitant_type'),
        value: findText(`modules.gatekeeper.visitant_type.${visit.visitant_type}`),
      },
      { label: t('modules.gatekeeper.auth-person.view.prevision_start'), value: day },
      {
        label: t('modules.gatekeeper.auth-person.view.prevision_end'),
        value: formatDate(visit.prevision_end) || none,
      },
      {
        label: t('modules.gatekeeper.auth-person.view.duration'),
        value: findText(`modules.gatekeeper.duration.${visit.duration}`),
      },
      {
        label: t('modules.gatekeeper.auth-person.view.hour_prevision_access'),
        value: visit.hour_prevision_range_label,
      },
      { label: t('modules.gatekeeper.auth-person.view.recurrence'), value: visit.recurrence_label },
      { label: t('modules.gatekeeper.auth-person.view.observation'), value: visit.observation || none },
      { label: t('modules.gatekeeper.auth-person.view.cpf'), value: visit.documents?.cpf || none },
      { label: t('modules.gatekeeper.auth-person.view.rg'), value: visit.documents?.rg || none },
      { label: t('modules.gatekeeper.auth-person.view.cnh'), value: visit.documents?.cnh || none },
      { label: t('modules.gatekeeper.auth-person.view.notify_arrival'), value: yesOrNo(visit.notify_arrival) },
      { label: t('modules.gatekeeper.auth-person.view.showed'), value: yesOrNo(visit.showed) },
    ];
  });

  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);
  private readonly gatekeeperProvider = inject(GatekeeperProvider);

  protected openVisitData() {
    this.nav.modal('visit-data', { authPerson: this.authPerson() });
  }

  protected shareAccessKey() {
    return this.gatekeeperProvider.share(this.authPerson());
  }
}

import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { formatDate } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { type Package, receiverOf } from '@/modules/package/records';

/** A letter or parcel in short. */
@Component({
  selector: 'gatekeeper-view-page',
  imports: [Details, Header, IonContent, TextPipe],
  template: `
    <q-header [title]="'modules.gatekeeper.view.title' | t" />
    <ion-content><q-details [rows]="rows()" /></ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class GatekeeperViewPage {
  readonly gatekeeper = input.required<Package>();

  protected readonly rows = computed(() => {
    const { sender, created_at, delivered_at, user_delivery, note_delivery } = this.gatekeeper();
    return [
      { label: t('modules.gatekeeper.view.sender'), value: sender },
      { label: t('modules.gatekeeper.view.receiver'), value: receiverOf(this.gatekeeper()) },
      { label: t('modules.gatekeeper.view.created_at'), value: formatDate(created_at) },
      { label: t('modules.gatekeeper.view.delivered_at'), value: formatDate(delivered_at) },
      { label: t('modules.gatekeeper.view.user_delivery'), value: user_delivery },
      { label: t('modules.gatekeeper.view.note_delivery'), value: note_delivery },
    ];
  });
}

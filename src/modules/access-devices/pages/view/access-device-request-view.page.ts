import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { formatDate, joinTexts, unitLabel } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import type { AccessDeviceRequest } from '@/modules/access-devices/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** A request for a key. Hands back what has become of it once the user has cancelled it, or has tried to. */
@Component({
  selector: 'access-device-request-view-page',
  imports: [Details, Header, IonButton, IonContent, TextPipe],
  template: `
    <q-header [title]="title()" [result]="tried()" />
    <ion-content class="ion-padding">
      <q-details [rows]="rows()" />
      @if (canCancel()) {
        <ion-button expand="block" color="danger" (click)="cancel()">
          {{ 'modules.access-devices.view.cancel' | t }}
        </ion-button>
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessDeviceRequestViewPage {
  readonly accessDeviceRequest = input.required<AccessDeviceRequest>();
  readonly nav = inject<Nav<AccessDeviceRequest>>(Nav);

  protected readonly title = computed(() =>
    joinTexts([t('modules.access-devices.view.title'), this.accessDeviceRequest().tipo_usuario], ' '),
  );
  protected readonly canCancel = computed(() => this.accessDeviceRequest().status === 'sent');
  protected readonly rows = computed(() => {
    const { unit, user, visit_prevision, type, complement, status_label, deadline, denial_reason } =
      this.accessDeviceRequest();
    return [
      { label: this.session.unitWord(), value: unitLabel(unit) },
      { label: t('modules.access-devices.view.user'), value: user?.name },
      { label: t('modules.access-devices.view.auth_person'), value: visit_prevision?.visitor },
      { label: t('modules.access-devices.view.status_label'), value: status_label },
      { label: t('modules.access-devices.view.denial_reason'), value: denial_reason },
      { label: t('modules.access-devices.view.deadline'), value: formatDate(deadline) },
      { label: t('modules.access-devices.view.type'), value: type?.name },
      { label: t('modules.access-devices.view.complement'), value: complement },
    ];
  });

  /** The request, once the user has tried to cancel it: the platform may have done so although its answer got lost. */
  protected readonly tried = signal<AccessDeviceRequest | undefined>(undefined);

  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);

  protected async cancel() {
    const request = this.accessDeviceRequest();
    const { id_request, type } = request;
    const message = t('modules.access-devices.view.cancel_question');
    if (!(await this.pageProvider.confirm({ title: type?.name ?? '', message, danger: true }))) return;
    this.tried.set(request);
    const canceled = { ...request, status: 'canceled', status_label: t('modules.access-devices.index.canceled') };
    await this.pageProvider.delete(path`access-device/request/${id_request}`, () =>
      this.pageProvider.modalSuccess(this.nav, t('modules.access-devices.view.canceled'), canceled),
    );
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { firstValueFrom } from 'rxjs';
import { formatDate, joinTexts, unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import type { AccessDevicePortalSummary } from '@/modules/access-device-dashboard/records';
import { type AccessDeviceRequest, holderOf } from '@/modules/access-devices/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';

/** Where the supplier marks which of a condominium's keys have been delivered, and notes how. */
@Component({
  selector: 'access-device-dashboard-view-page',
  imports: [Header, IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList, IonToggle, Pending, TextPipe],
  template: `
    <q-header [title]="title()" [result]="summary()" />
    <ion-content>
      @if (rows(); as rows) {
        <ion-list>
          @for (row of rows; track row.id_request) {
            @defer (on viewport; prefetch on immediate) {
              <ion-item>
                <ion-label class="ion-text-wrap">
                  <h2>{{ nameOf(row) }}</h2>
                  @if (row.complement) {
                    <p>{{ row.complement }}</p>
                  }
                  <p>{{ describe(row) }}</p>
                </ion-label>
                <ion-button
                  slot="end"
                  fill="clear"
                  [color]="row.delivery_note ? 'secondary' : 'dark'"
                  [attr.aria-label]="'modules.access-device-dashboard.fields.delivery_note' | t"
                  (click)="addObservation(row)"
                >
                  <ion-icon slot="icon-only" name="create" aria-hidden="true" />
                </ion-button>
                <ion-toggle
                  slot="end"
                  [checked]="row.status === 'sent'"
                  [attr.aria-label]="'modules.access-device-dashboard.view.intro' | t"
                  (ionChange)="changeStatus(row, $event.detail.checked)"
                />
              </ion-item>
            } @placeholder {
              <div class="ahead" style="height: 80px"></div>
            }
          }
        </ion-list>
      } @else {
        <q-pending [of]="requests" [empty]="'modules.access-device-dashboard.index.empty_text' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessDeviceDashboardViewPage {
  readonly request = input.required<AccessDevicePortalSummary>();
  readonly status = input<'requested' | 'sent'>('requested');
  /** Hands back the condominium with the number of keys that are still in the list. */
  readonly nav = inject<Nav<AccessDevicePortalSummary>>(Nav);

  protected readonly title = computed(() =>
    joinTexts([this.request().portal_name, t('modules.access-device-dashboard.view.intro')]),
  );
  protected readonly requests = load(() => this.findRequests());
  protected readonly rows = linkedSignal(() => this.requests.value());
  protected readonly summary = computed(() => {
    const left = this.rows()?.filter(({ status }) => status === this.status());
    return left && { ...this.request(), quantity: left.length };
  });

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);

  protected nameOf(row: AccessDeviceRequest) {
    return joinTexts([unitOf(row), holderOf(row)], ' ');
  }

  protected describe({ type, deadline }: AccessDeviceRequest) {
    const until = deadline && `${t('modules.access-device-dashboard.fields.deadline')}: ${formatDate(deadline)}`;
    return joinTexts([type?.name, until]);
  }

  protected async changeStatus(row: AccessDeviceRequest, delivered: boolean) {
    const status = delivered ? 'sent' : 'requested';
    if (status !== row.status)
      await this.update(row, { status }, t(`modules.access-device-dashboard.change-status.${status}_success`));
  }

  protected async addObservation(row: AccessDeviceRequest) {
    await this.pageProvider.prompt({
      title: joinTexts([unitOf(row), row.user?.name], ' '),
      message: t('modules.access-device-dashboard.form.delivery_note'),
      placeholder: t('modules.access-device-dashboard.fields.delivery_note'),
      value: row.delivery_note ?? '',
      yes: t('common.save'),
      accept: delivery_note =>
        this.update(row, { delivery_note }, t('modules.access-device-dashboard.update-request.add_delivery_note')),
    });
  }

  /**
   * All pages at once: a request that has been marked leaves the platform's list, and the pages after it would lack as
   * many rows.
   */
  private findRequests() {
    return this.api.getAll<AccessDeviceRequest>(
      path`access-device/request/portal/${this.request().id_portal}/${this.status()}`,
    );
  }

  /** Shows the change at once, and takes it back when it fails. Gives whether it has worked. */
  private async update(row: AccessDeviceRequest, change: Partial<AccessDeviceRequest>, news: string) {
    const changed = { ...row, ...change };
    const { status, delivery_note = null } = changed;
    this.replace(changed);
    const request = this.api.put(path`access-device/request/${row.id_request}/status`, { status, delivery_note });
    if ((await this.pageProvider.waitFor(request)) !== undefined) {
      void this.pageProvider.showToast(news);
      return true;
    }
    this.replace(row);
    void this.lookAgain(row, changed);
    return false;
  }

  /** Only the answer may have been lost. What has been marked before stays in sight, so that it can be taken back. */
  private async lookAgain(row: AccessDeviceRequest, changed: AccessDeviceRequest) {
    const left = await firstValueFrom(this.findRequests()).catch(() => undefined);
    if (!left || !this.rows()?.includes(row)) return;
    const now = left.find(({ id_request }) => id_request === row.id_request);
    // What the platform no longer lists has the other status.
    this.replace(now ?? [row, changed].find(({ status }) => status !== this.status()) ?? row);
  }

  private replace(row: AccessDeviceRequest) {
    this.rows.update(rows => rows?.map(other => (other.id_request === row.id_request ? row : other)));
  }
}

const unitOf = ({ unit }: AccessDeviceRequest) => {
  const name = unitLabel(unit);
  return name && `[${name}]`;
};

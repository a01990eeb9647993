import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { DatePipe } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Segment } from '@/components/segment/segment.component';
import type { AccessDevicePortalSummary } from '@/modules/access-device-dashboard/records';
import { ApiProvider } from '@/providers/api.provider';

/** Where the supplier of keys sees which condominiums wait for some. */
@Component({
  selector: 'access-device-dashboard-index-page',
  imports: [
    DatePipe,
    Header,
    IonButton,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardTitle,
    IonContent,
    IonToolbar,
    Pending,
    Refresher,
    Segment,
    TextPipe,
  ],
  template: `
    <q-header [title]="'common.pages.access_device_dashboard' | t" [(search)]="filterPortal">
      <ion-toolbar>
        <q-segment [parts]="statuses" [(value)]="filterStatus" />
      </ion-toolbar>
    </q-header>
    <ion-content>
      <q-refresher />
      @for (portal of portals.value(); track portal.id_portal) {
        <ion-card>
          <ion-card-header>
            <ion-card-title>{{ portal.portal_name }}</ion-card-title>
          </ion-card-header>
          <ion-card-content>
            <dl>
              <div>
                <dt>{{ 'modules.access-device-dashboard.fields.quantity' | t }}</dt>
                <dd>{{ portal.quantity }}</dd>
              </div>
              @if (portal.deadline) {
                <div>
                  <dt>{{ 'modules.access-device-dashboard.fields.closest_date' | t }}</dt>
                  <dd>{{ portal.deadline | date }}</dd>
                </div>
              }
            </dl>
            <ion-button fill="clear" expand="block" (click)="view(portal)">
              {{ 'common.visualization' | t }}
            </ion-button>
          </ion-card-content>
        </ion-card>
      } @empty {
        <q-pending
          [of]="portals"
          [search]="filterPortal()"
          [empty]="'modules.access-device-dashboard.index.empty_text' | t"
        />
      }
    </ion-content>
  `,
  styles: `
    dd {
      margin: 4px 0 0;
      font-size: 1.1rem;
      font-weight: 650;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessDeviceDashboardIndexPage {
  protected readonly filterPortal = signal('');
  protected readonly statuses = (['requested', 'sent'] as const).map(value => ({
    value,
    label: t(`modules.access-device-dashboard.fields.${value}`),
  }));
  protected readonly filterStatus = signal<'requested' | 'sent'>('requested');
  protected readonly portals = load(
    filters => this.api.get<AccessDevicePortalSummary[] | null>('access-device/request/portal', filters),
    () => ({ portal_name: this.filterPortal(), status: this.filterStatus() }),
  );

  private readonly api = inject(ApiProvider);
  private readonly nav = inject(Nav);

  protected async view(request: AccessDevicePortalSummary) {
    const now = await this.nav.modal('access-device-dashboard-view', { request, status: this.filterStatus() }).closed;
    await this.nav.reload(now && request, now?.quantity ? now : undefined);
  }
}

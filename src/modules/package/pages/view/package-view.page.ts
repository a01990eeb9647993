import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { formatDate } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { Item } from '@/components/item/item.component';
import { type Package, type PackageType, receiverOf } from '@/modules/package/records';
import { path } from '@/providers/api.provider';
import { Answer } from '@/providers/cache.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/**
 * A letter or parcel. Whoever may, says here that it has been picked up: the page then hands back true, and false after a vain
 * try.
 */
@Component({
  selector: 'package-view-page',
  imports: [Details, Header, IonButton, IonContent, Item, TextPipe],
  template: `
    <q-header [title]="title()" [result]="isReceived()" />
    <ion-content class="ion-padding">
      <q-details [rows]="rows()">
        @if (package().code) {
          <q-item [label]="'modules.package.view.code' | t">
            <strong class="code">{{ package().code }}</strong>
          </q-item>
        }
        @if (package().qrcode) {
          <q-item [label]="'modules.package.view.qrcode' | t">
            <img class="qrcode" [src]="package().qrcode" [alt]="'modules.package.view.qrcode' | t" />
          </q-item>
        }
        @if (package().photo) {
          <q-item [label]="'modules.package.view.photo' | t">
            <button type="button" (click)="openGallery()">
              <img [src]="package().photo" [alt]="'modules.package.view.photo' | t" />
            </button>
          </q-item>
        }
      </q-details>
      @if (canReceivePackage()) {
        <ion-button expand="block" color="secondary" (click)="receivePackage()">
          {{ 'modules.package.view.received' | t }}
        </ion-button>
      }
    </ion-content>
  `,
  styles: `
    .code {
      color: var(--success-ink);
      font-size: 1.5rem;
      letter-spacing: 0.12em;
    }
    img {
      display: block;
      max-width: 100%;
      max-height: 50vh;
      margin: 8px 0;
      border-radius: 8px;
    }
    .qrcode {
      width: min(100%, 240px);
    }
    button {
      padding: 0;
      background: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PackageViewPage {
  readonly package = input.required<Package>();
  readonly type = input<PackageType>('package');
  readonly nav = inject<Nav<boolean>>(Nav);

  protected readonly title = computed(() => t(`modules.${this.type()}.title`));
  protected readonly rows = computed(() => {
    const item = this.package();
    const time = (date?: string | null) => formatDate(date, 'DD/MM/YYYY HH:mm:ss');
    return [
      { label: t('modules.package.view.from'), value: item.sender },
      { label: t('modules.package.view.to'), value: receiverOf(item) },
      { label: t('modules.package.common.created_at'), value: time(item.created_at) },
      { label: t('modules.package.common.created_by'), value: item.user_incoming },
      { label: t('modules.package.common.delivered_at'), value: time(item.delivered_at) },
      { label: t('modules.package.view.observation'), value: item.note_incoming },
      { label: t('modules.package.common.delivered_by'), value: item.user_delivery },
      { label: t('modules.package.common.note_delivery'), value: item.note_delivery },
    ];
  });
  /** Whether the parcel waits for the user, or for somebody in a unit of the user's, and residents may say so themselves. */
  protected readonly canReceivePackage = computed(() => {
    const { delivered_at, id_receiver, id_unit } = this.package();
    const { user, portal } = this.session.current() ?? {};
    const isOwn =
      isSameId(id_receiver, user?.id_user) ||
      portal?.only_units_from_user?.some(unit => isSameId(unit.id_unit, id_unit));
    return !!this.config.value()?.user_deliver && !delivered_at && !!isOwn;
  });

  /** False once the user has tried to say so. Who has only read hands back nothing. */
  protected readonly isReceived = signal<boolean | undefined>(undefined);

  private readonly session = inject(SessionProvider);
  private readonly configLoader = inject(ConfigLoader);
  private readonly pageProvider = inject(PageProvider);
  private readonly config = load(() =>
    this.configLoader
      .load<{ package?: { config?: { user_deliver?: boolean } } }>({ package: ['config'] })
      .pipe(map(({ value, stored }) => new Answer(value.package?.config ?? null, stored))),
  );

  protected openGallery() {
    this.nav.modal('image-gallery', { files: [{ url: this.package().photo! }] });
  }

  protected async receivePackage() {
    const question = {
      title: t('common.confirm'),
      message: t('modules.package.view.confirm_receive'),
      yes: t('common.confirm'),
      no: t('common.cancel'),
    };
    if (!(await this.pageProvider.confirm(question))) return;
    this.isReceived.set(false);
    const id_portal = this.session.idPortal()!;
    const receipt = path`package/deliver?id_portal=${id_portal}&id_package=${this.package().id_package}`;
    await this.pageProvider.sendRequest('patch', receipt, undefined, () =>
      this.pageProvider.modalSuccess(this.nav, t('modules.package.view.successfull_received'), true),
    );
  }
}

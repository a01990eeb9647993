import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { forkJoin, map, switchMap } from 'rxjs';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Application, Install } from '@/app/records';
import { searchIn } from '@/app/search';
import { TextPipe, UserError, t } from '@/app/texts';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import { kindOf } from '@/modules/integration/kind';
import { type PlatformPortal, type PortalLink, emptyPortal } from '@/modules/provider-integration/records';
import { path } from '@/providers/api.provider';
import { ApplicationProvider } from '@/providers/application.provider';
import { InputRequestProvider } from '@/providers/input-request.provider';
import { PageProvider } from '@/providers/page.provider';
import { PortalProvider } from '@/providers/portal.provider';
import { SessionProvider } from '@/providers/session.provider';
import { UrlProvider } from '@/providers/url.provider';

/** Where a maker chooses the platform's portal for a condominium that its system serves, and installs it there. */
@Component({
  selector: 'provider-compatible-portal',
  imports: [IonIcon, IonItem, IonLabel, IonList, IonSelect, IonSelectOption, ItemGroup, List, SearchPage, TextPipe],
  templateUrl: './compatible-portal.page.html',
  styles: 'q-item-group { margin: 12px }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatiblePortalPage {
  /** The condominium. */
  readonly portal = input.required<PortalLink>();
  /** The maker's own installation. */
  readonly install = input.required<Install>();

  protected readonly served = computed(() => joinTexts([this.portal().vendor.id_portal, this.portal().vendor.name]));
  /** What can be installed, and the portals that are not tied to a condominium yet. */
  protected readonly offer = load(() =>
    forkJoin({
      applications: this.applicationProvider.findAllByParent(
        { id_provider: this.id_provider },
        { headers: { 'has-category': this.kind.pairing.category } },
      ),
      portals: this.portalProvider.getAll().pipe(switchMap(portals => this.leaveTied(portals ?? []))),
    }).pipe(
      map(({ applications, portals }) => {
        if (!applications?.length) throw new UserError(t('modules.provider-integration.compatible.no_application'));
        return { applications, portals };
      }),
    ),
  );
  protected readonly application = linkedSignal<Application[] | undefined, Application | undefined>({
    source: () => this.offer.value()?.applications,
    computation: (offered, last) =>
      offered?.find(({ id_application }) => id_application === last?.value?.id_application) ?? offered?.[0],
  });
  protected readonly search = signal('');
  protected readonly found = computed(() => searchIn(this.offer.value()?.portals, this.search(), ({ name }) => name));

  protected readonly config: ListConfig<PlatformPortal> = {
    item: {
      iconLeft: 'home',
      title: ({ id_portal, name }) => joinTexts([id_portal, name]),
      subtitle: 'doc_cnpj',
      description: portal =>
        joinTexts(
          [
            joinTexts([joinTexts([portal.address, portal.address_number], ', '), portal.address_neighborhood]),
            portal.address_complement,
            joinTexts([portal.address_city, portal.address_zipcode]),
          ],
          '\n',
        ),
      textWrap: true,
    },
  };

  readonly nav = inject<Nav<boolean>>(Nav);
  private readonly kind = kindOf(this.nav);
  private readonly url = inject(UrlProvider);
  private readonly id_provider = this.url.get('id_provider')!;
  private readonly applicationProvider = inject(ApplicationProvider);
  private readonly inputRequest = inject(InputRequestProvider);
  private readonly portalProvider = inject(PortalProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected showOptions(portal: PlatformPortal): Promise<void> {
    return this.pageProvider.showActions(joinTexts([portal.id_portal, portal.name]), [
      { text: t('modules.provider-integration.enable'), icon: 'link', run: () => this.enable(portal) },
      { text: t('common.cancel'), icon: 'close', role: 'cancel' },
    ]);
  }

  private leaveTied(portals: PlatformPortal[]) {
    return this.inputRequest
      .inputRequestExecuteByUuid<{ id_gateway: number | string }[] | null>(this.install().uuid, 'portal_all', {
        replace_url_params: { type: 'vendor' },
        body: { group: 'portal', ids: portals.map(({ id_portal }) => id_portal) },
      })
      .pipe(
        map(links => {
          const tied = new Set(links?.map(({ id_gateway }) => Number(id_gateway)));
          return portals.filter(({ id_portal }) => !tied.has(Number(id_portal)));
        }),
      );
  }

  private async enable({ id_portal }: PlatformPortal) {
    const { vendor } = this.portal();
    const { id_provider } = this;
    const application = this.application()!;
    const ofLockers = this.kind.pairing.category === 'smart_locker';
    const install = {
      configuration: {
        id_portal_vendor: vendor.id_portal,
        id_portal_gateway: id_portal,
        ...(ofLockers && { portal_name: vendor.name }),
      },
      status: {},
      parent: ofLockers ? {} : { app_token: this.url.get('app_token') ?? this.install().token },
      application,
      portal: emptyPortal,
      id_portal,
      id_provider,
    };
    const isCurrent = this.session.watch();
    const address = path`application/install/${application.id_application!}`;
    const isDone = await this.pageProvider.sendRequest('post', address, install, async () => {
      await this.pageProvider.showAlert(
        t('modules.provider-integration.compatible.enabled.description'),
        t('modules.provider-integration.compatible.enabled.title'),
        t('common.ok'),
      );
      await this.nav.close(true);
    });
    if (isDone || !isCurrent()) return;
    // It may be installed although the answer was lost. The condominium must not get a second portal then.
    await this.offer.refresh();
    if (!this.offer.value()?.portals.some(other => other.id_portal === id_portal)) await this.nav.close();
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { map, switchMap } from 'rxjs';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Install } from '@/app/records';
import { searchIn } from '@/app/search';
import { TextPipe, UserError, t } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import { Segment } from '@/components/segment/segment.component';
import { kindOf } from '@/modules/integration/kind';
import type { PortalLink } from '@/modules/provider-integration/records';
import { path } from '@/providers/api.provider';
import { ApplicationProvider } from '@/providers/application.provider';
import { InputRequestProvider } from '@/providers/input-request.provider';
import { PageProvider } from '@/providers/page.provider';
import { PortalProvider } from '@/providers/portal.provider';
import { SessionProvider } from '@/providers/session.provider';
import { UrlProvider } from '@/providers/url.provider';

/**
 * Where the maker of a system ties the condominiums that it serves to the platform's portals. The platform's web
 * application opens it, with the token of the maker's own installation.
 */
@Component({
  selector: 'provider-index',
  imports: [IonToolbar, List, SearchPage, Segment, TextPipe],
  template: `
    <q-search-page
      [title]="'modules.provider-integration.title' | t"
      [(search)]="search"
      [found]="!!found().length"
      [empty]="empty()"
      [of]="links"
    >
      <ion-toolbar>
        <q-segment [parts]="tabs" [(value)]="tab" />
      </ion-toolbar>
      <q-list [data]="found()" [config]="config" [tappable]="isActive" (itemsAction)="showOptions($event.row)" />
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProviderIndexPage {
  protected readonly tabs = (['inactive', 'active'] as const).map(value => ({
    value,
    label: t(`modules.provider-integration.index.${value}`),
  }));
  protected readonly tab = signal<'inactive' | 'active'>('active');
  protected readonly search = signal('');

  protected readonly links = load(() => {
    if (!this.url.get('id_provider')) throw new UserError(t('common.validations.provider.text'));
    // The pages of a condominium's system may have put another token into the session.
    const app_token = this.url.get('app_token') ?? this.session.user()?.app_token;
    if (!app_token) throw new UserError(t('common.validations.install.text'));
    return this.applications.getLoggedwithApp(app_token).pipe(
      switchMap(install => {
        if (!install) throw new UserError(t('common.validations.install.text'));
        this.install = install;
        return this.inputRequest.inputRequestExecuteByUuid<PortalLink[] | null>(install.uuid, 'portal_all');
      }),
      // The maker may have deleted a condominium that is still tied.
      map(links => links?.filter(({ vendor }) => vendor) ?? null),
    );
  });
  protected readonly found = computed(() =>
    searchIn(this.links.value(), this.search(), nameOf).filter(link => !!gatewayOf(link) === (this.tab() === 'active')),
  );
  protected readonly empty = computed(() =>
    t(`modules.provider-integration.index.${this.links.value() ? (`no_${this.tab()}` as const) : 'empty'}`),
  );

  protected readonly config: ListConfig<PortalLink> = {
    item: {
      iconLeft: 'home',
      iconLeftClass: link => (this.isActive(link) ? '' : 'badge-grey'),
      title: nameOf,
      badgeSubtitle: link => (this.isActive(link) ? '' : t('modules.provider-integration.index.out_of_use')),
      badgeSubtitleClass: 'badge-grey',
      textWrap: true,
    },
  };

  /** The maker's own installation, in whose name the page asks. */
  private install!: Install;
  private isLeft = false;
  private readonly nav = inject(Nav);
  private readonly kind = kindOf(this.nav);
  private readonly url = inject(UrlProvider);
  private readonly session = inject(SessionProvider);
  private readonly applications = inject(ApplicationProvider);
  private readonly inputRequest = inject(InputRequestProvider);
  private readonly portalProvider = inject(PortalProvider);
  private readonly pageProvider = inject(PageProvider);

  protected ionViewWillEnter() {
    if (this.isLeft) void this.links.refresh();
  }

  protected ionViewDidLeave() {
    this.isLeft = true;
  }

  protected readonly isActive = ({ vendor }: PortalLink) => vendor.active ?? true;

  protected showOptions(link: PortalLink): Promise<void> {
    const gateway = gatewayOf(link);
    const title = joinTexts([t('modules.provider-integration.index.options'), nameOf(link)]);
    return this.pageProvider.showActions(title, [
      !gateway && {
        text: t('modules.provider-integration.enable'),
        icon: 'link',
        run: () => this.enable(link),
      },
      gateway && { text: t('common.open'), icon: 'open', run: () => this.open(Number(gateway.id_gateway)) },
      gateway && {
        text: t('modules.provider-integration.index.disable'),
        icon: 'unlink',
        role: 'destructive',
        run: () => this.disable(link, gateway.app_token),
      },
      { text: t('common.cancel'), icon: 'close', role: 'cancel' },
    ]);
  }

  private async enable(portal: PortalLink) {
    const isEnabled = await this.nav.modal(this.kind.compatiblePortal, { portal, install: this.install }).closed;
    // Without a result too: only the answer to an installation may have been lost.
    await this.links.refresh(links => (isEnabled ? links?.filter(link => link !== portal) : links));
  }

  private async open(id_portal: number) {
    const portal = await this.portalProvider.verifyIfActualPortalIsTheSameAndChange(id_portal).catch(() => undefined);
    if (portal) await this.nav.push(this.kind.index);
  }

  private async disable(disabled: PortalLink, app_token: string) {
    const isSure = await this.pageProvider.confirm({
      title: t('modules.provider-integration.index.disabling.title'),
      message: joinTexts([nameOf(disabled), t('modules.provider-integration.index.disabling.description')], '\n\n'),
      yes: t('common.ok'),
      no: t('common.cancel'),
      danger: true,
    });
    if (!isSure) return;
    const isDone = await this.pageProvider.delete(path`application/install/${app_token}`, () => {
      void this.pageProvider.showAlert(
        t('modules.provider-integration.index.disabled'),
        t('common.success'),
        t('common.ok'),
      );
    });
    // After a failure too: only the answer may have been lost.
    await this.links.refresh(links =>
      links?.map(link => (isDone && link === disabled ? { ...link, gateway: null } : link)),
    );
  }
}

const nameOf = ({ vendor }: PortalLink) => vendor.name || String(vendor.id_portal);

/** Some systems send an empty one for a condominium that is not tied. */
const gatewayOf = ({ gateway }: PortalLink) => (gateway?.id_gateway ? gateway : undefined);

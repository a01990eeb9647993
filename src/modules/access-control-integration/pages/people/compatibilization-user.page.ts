import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { firstValueFrom, forkJoin, map, switchMap, tap } from 'rxjs';
import { joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { byName } from '@/app/search';
import { TextPipe, t } from '@/app/texts';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { IntegrationUserProvider } from '@/modules/integration/integration-user.provider';
import { peopleActions, peopleTexts, rowRecord } from '@/modules/access-control-integration/people-pairing';
import type { VendorPerson } from '@/modules/access-control-integration/records';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import type { ConnectorLink } from '@/modules/pairing/connector-link';
import { type PairingRow, keyOf } from '@/modules/pairing/pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';
import { PairingPage } from '@/modules/pairing/pairing-page.component';
import type { UserInfo } from '@/modules/user/records';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Pairs the accounts of the portal's people with those of its access-control system, and sends it what else it takes. */
@Component({
  selector: 'access-control-integration-compatibilization-user',
  imports: [IonIcon, IonItem, IonLabel, IonToggle, PairingPage, TextPipe],
  templateUrl: './compatibilization-user.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationUserPage {
  /** What the platform does by itself with the system. */
  protected readonly settings = signal<Settings>({ update_user: false });
  /** Whether a pairing also gives or takes the access by face. */
  protected readonly changesFaces = signal(false);

  protected readonly users: PairingConfig<UserInfo, VendorPerson> = {
    category: 'access_control',
    system: t('modules.access-control-integration.system'),
    group: 'user',
    id: 'id_user',
    load: ({ id_portal, install: { uuid } }) => {
      const before = this.settings();
      return forkJoin({
        users: this.userProvider.findAll({
          id_portal,
          all: true,
          filter: ['documents', 'with_email'],
          with_administrative: true,
        }),
        settings: this.integration.loadPortalConfiguration<Settings>(uuid),
      }).pipe(
        tap(({ settings }) => {
          this.uuid = uuid;
          // What the user has switched meanwhile is newer.
          if (this.settings() === before) this.settings.set(settings ?? { update_user: false });
        }),
        map(({ users }) => users?.sort(byName) ?? null),
      );
    },
    all: 'portal_user_all',
    create: 'portal_user_create',
    commands: ({ id_portal, run }) => ({
      remove: (link, row) =>
        run('access_control_link_remove', {
          replace_url_params: { id_link: link.id, id_portal },
          body: { userView: userViewOf(row, link), id_portal, activeInactive: this.changesFaces() },
        }),
      create: ({ id_user }) =>
        this.userProvider
          .info(id_portal, id_user)
          .pipe(
            switchMap(body =>
              run<VendorPerson | null>('portal_user_create', { replace_url_params: { id_portal }, body }),
            ),
          ),
      pair: link =>
        run('access_control_link_compatibilize', {
          replace_url_params: { id_portal },
          body: { activeInactive: this.changesFaces(), toSend: link, id_portal },
        }),
    }),
    ownKeys: keysOf,
    vendorKeys: keysOf,
    ofPeople: true,
    ownText: ({ name, email }) => joinTexts([name, email]).toLocaleLowerCase(),
    vendorText: ({ name }) => name?.toLocaleLowerCase() ?? '',
    actions: row =>
      peopleActions(
        row,
        () => this.nav.modal('user-view', { user: row.own }),
        () => this.nav.push('access-control-integration-compatibilization-user-view', { user: row.own }),
      ),
    createsAll: true,
    texts: peopleTexts(),
  };

  protected readonly session = inject(SessionProvider);
  private readonly accessKeyProvider = inject(AccessKeyProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly userProvider = inject(IntegrationUserProvider);
  /** The installation whose settings these are. */
  private uuid = '';

  protected async saveSettings(update_user: boolean) {
    const before = this.settings();
    const settings = { ...before, update_user };
    this.settings.set(settings);
    const saving = this.integration.createPortalConfiguration(this.uuid, settings);
    const failed = { text: t('modules.access-control-integration.compatibilization_user.messages.error_config') };
    if ((await this.pageProvider.waitFor(saving, { failed })) !== undefined) {
      return this.pageProvider.showToast(
        t('modules.access-control-integration.compatibilization_user.messages.save_config'),
      );
    }
    // Only the answer may have been lost.
    const loading = this.integration.loadPortalConfiguration<Settings>(this.uuid);
    const now = await firstValueFrom(loading).catch(() => undefined);
    if (this.settings() === settings) this.settings.set(now ?? before);
  }

  /** Asks first, and shows what the platform answers. */
  protected async send(what: 'send_access' | 'send_vehicles') {
    const message = t(`modules.access-control-integration.compatibilization_user.messages.${what}`);
    const question = { title: t('common.warning'), message, yes: t('common.ok'), no: t('common.cancel') };
    if (!(await this.pageProvider.confirm(question))) return;
    const id_portal = this.session.idPortal()!;
    const sending =
      what === 'send_access'
        ? this.accessKeyProvider.sendFacialAccess(id_portal)
        : this.accessKeyProvider.sendVehicles(id_portal);
    const answer = await this.pageProvider.waitFor(sending);
    if (answer === undefined) return;
    const title = t('modules.access-control-integration.compatibilization_user.messages.sent');
    await this.pageProvider.showAlert(answer ?? t('common.success'), title, t('common.ok'));
  }
}

interface Settings {
  /** The system learns of each change of a resident's data. */
  update_user?: boolean;
}

/** Documents tell who is the same person. Without them it takes both name and e-mail. */
function keysOf({ documents, email, name }: UserInfo | VendorPerson) {
  return [keyOf(documents?.cpf), keyOf(documents?.rg), keyOf(email, name)];
}

function userViewOf({ own, paired }: PairingRow<UserInfo, VendorPerson>, link: ConnectorLink) {
  return rowRecord({
    userQuorvi: own,
    link,
    userVendor: paired ?? false,
    status: paired ? 'delete' : 'delete_broken',
    class: 'red',
    status_label: t('modules.pairing.status.delete'),
  });
}

/*
 * Loads the residents of the portal's access-control system together with the platform's users and
 * the links between both sides, and joins them into rows. Rows that can get an account are chosen
 * from the start; the user unticks those not wanted and saves. Saving sends the chosen rows one by
 * one through create and records the outcome in signals keyed by the resident's id in the system.
 * Badges, ticks and descriptions are derived from these signals and the loaded rows, so they
 * change without a new load.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map, switchMap } from 'rxjs';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { rowRecord } from '@/modules/access-control-integration/people-pairing';
import { IntegrationUserProvider } from '@/modules/integration/integration-user.provider';
import type { ConnectorLink } from '@/modules/pairing/connector-link';
import { answerOf, fewAtOnce, nameFailures } from '@/modules/pairing/save';
import { SaveBar } from '@/modules/pairing/save-bar.component';
import { ApplicationProvider } from '@/providers/application.provider';
import { PageProvider, getErrorMessage } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type Resident, type VendorResident, findResidents } from './residents';

/** Creates accounts for the residents whom the portal's access-control system knows and the platform does not. */
@Component({
  selector: 'access-control-integration-compatibilization-user-situator-page',
  imports: [Header, IonContent, List, Pending, PortalLabel, Refresher, SaveBar, TextPipe],
  templateUrl: './compatibilization-user-situator.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationUserSituatorPage {
  protected readonly help = (['moderation', 'list', 'tap', 'status', 'next'] as const).map(line =>
    t(`modules.access-control-integration.compatibilization_user_situator.help.${line}`),
  );

  /**
   * The lists are asked for once findInstalled has answered; the answer itself is not used.
   */
  protected readonly residents = load(() =>
    this.applications.findInstalled('access_control').pipe(
      switchMap(() => {
        const { id_portal, integration } = this;
        const linksOf = (group: string) =>
          integration.runInPortal<ConnectorLink[] | null>(id_portal, 'connector_link_all', { group });
        // Emits once, when the four lists are there, as findResidents needs them together. If one
        // request fails, the whole load fails.
        return forkJoin({
          residents: integration.runInPortal<VendorResident[] | null>(id_portal, 'portal_user_all', undefined, {
            with_base64image: true,
          }),
          users: this.userProvider.findAll({
            id_portal,
            all: true,
            filter: ['without_username', 'documents', 'with_email', 'phones', 'vehicles', 'pets', 'teste'],
            with_administrative: true,
          }),
          userLinks: linksOf('user'),
          unitLinks: linksOf('unit'),
        });
      }),
      map(findResidents),
    ),
  );

  /** By their ids in the system: those whom the user does not want, those who have been created, and what has failed. */
  private readonly unwanted = signal(new Set<string>());
  private readonly created = signal(new Set<string>());
  private readonly errors = signal(new Map<string, string[]>());
  /**
   * Holds what save will send. The set keeps the unticked rows and not the ticked ones, so a newly
   * loaded resident is chosen without further ado.
   */
  protected readonly chosen = computed(() =>
    (this.residents.value() ?? []).filter(row => this.canCreate(row) && !this.unwanted().has(idOf(row))),
  );

  protected readonly list: ListConfig<Resident> = {
    item: {
      // A row that cannot be created gets undefined, which is neither ticked nor unticked.
      ticked: row => (this.canCreate(row) ? !this.unwanted().has(idOf(row)) : undefined),
      title: ({ name, lacks }) => [name, ...lacks].join(' '),
      subtitle: ({ vendor, account }) => joinTexts([vendor.email, account && `→ ${account.name}`], '\n'),
      badgeSubtitle: row =>
        t(`modules.access-control-integration.compatibilization_user_situator.status.${this.statusOf(row)}`),
      // Green stands for an account that exists or has just been created. An open row is red if
      // something is lacking, such as a surname, or if an attempt has failed, and grey otherwise.
      badgeSubtitleClass: row => {
        if (this.statusOf(row) !== 'open') return 'badge-green';
        return row.lacks.length || this.errors().has(idOf(row)) ? 'badge-red' : 'badge-grey';
      },
      // Shows the latest failure. After a later success the old messages stay in errors but are
      // hidden, because the row can no longer be created.
      description: row => (this.canCreate(row) ? this.errors().get(idOf(row))?.at(-1) : ''),
      textWrap: true,
    },
  };

  private readonly applications = inject(ApplicationProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly userProvider = inject(IntegrationUserProvider);
  private readonly pageProvider = inject(PageProvider);
  /**
   * Read once, while the page is constructed, and used for its requests from then on. The page
   * needs a current portal.
   */
  private readonly id_portal = inject(SessionProvider).idPortal()!;

  /**
   * Ionic calls this whenever the page has finished entering, so the notice also comes up on
   * returning to it.
   */
  protected ionViewDidEnter() {
    void this.pageProvider.showAlert(
      t('modules.access-control-integration.compatibilization_user_situator.notice'),
      t('modules.access-control-integration.compatibilization_user_situator.notice_title'),
      t('common.ok'),
    );
  }

  /**
   * An arrow function in a field, so it keeps this when called from elsewhere. The fields above
   * may use it because they call it later, not while they are being set.
   */
  protected readonly canCreate = (row: Resident) => this.statusOf(row) === 'open' && !row.lacks.length;

  protected toggle(row: Resident) {
    // Works on a copy, since a signal compares by identity and would not notice a change within
    // the same set.
    const unwanted = new Set(this.unwanted());
    // delete tells whether the id was there: if so, the row is wanted again, if not, it becomes
    // unwanted.
    if (!unwanted.delete(idOf(row))) unwanted.add(idOf(row));
    this.unwanted.set(unwanted);
  }

  protected async save() {
    const loading = this.pageProvider.loading(
      t('modules.access-control-integration.compatibilization_user.messages.loading_creating'),
    );
    // Feeds the one message at the end of this run, whereas errors keeps the same texts by row for
    // later attempts.
    const reasons: string[] = [];
    const failure = await fewAtOnce(
      this.chosen(),
      row => this.create(row),
      (row, error) => {
        const message = getErrorMessage(error);
        reasons.push(`${row.name}: ${message}`);
        // Starts from the current map, so failures of other rows are kept. A row that failed with
        // one message and fails again then has two, oldest first.
        this.errors.update(all => new Map(all).set(idOf(row), [...(all.get(idOf(row)) ?? []), message]));
      },
    );
    await loading.close();
    if (failure) {
      const isSignedOut = await this.pageProvider.showError(failure, {
        title: t('modules.access-control-integration.compatibilization_user_situator.failed_title'),
        text: nameFailures(t('modules.access-control-integration.compatibilization_user_situator.failed'), reasons),
      });
      // Some may have been created all the same, or by others.
      if (!isSignedOut) await this.residents.refresh();
    } else {
      await this.pageProvider.showAlert(
        t('modules.access-control-integration.compatibilization_user_situator.created'),
        t('modules.access-control-integration.compatibilization_user_situator.created_title'),
        t('common.ok'),
      );
    }
  }

  /**
   * Creates the account of one row. It rejects on failure and leaves the reporting to save.
   */
  private async create(row: Resident) {
    const { vendor, name, unitLink } = row;
    // Failures of earlier attempts go along with the record. After two of them log has two
    // messages, hasError is true and the row is marked red; after none, spreading the length 0
    // adds nothing.
    const log = this.errors().get(idOf(row)) ?? [];
    const record = rowRecord({
      userVendor: { ...vendor, name, compatibilization_status: false },
      unitLink,
      name_status: t('modules.access-control-integration.compatibilization_user_situator.status.open'),
      status: 'compatibilize',
      log,
      hasError: !!log.length,
      ...(log.length && { class: 'red', status_label: t('modules.pairing.status.fail') }),
    });
    const { id_portal } = this;
    await answerOf(this.integration.runInPortal(id_portal, 'portal_create_quorvi', { id_portal }, record));
    // Reached after a successful answer only; a row that failed stays open and can be sent again.
    this.created.update(created => new Set(created).add(idOf(row)));
  }

  private statusOf(row: Resident) {
    // Comes before the account: once the residents are loaded again, a row created here may have
    // one, and would otherwise change from created to existing.
    if (this.created().has(idOf(row))) return 'created';
    return row.account ? 'existing' : 'open';
  }
}

/**
 * Ids may be numbers or strings. As text, 7 and '7' are the same key in the sets and the map.
 */
const idOf = ({ vendor }: Resident) => String(vendor.id_user);

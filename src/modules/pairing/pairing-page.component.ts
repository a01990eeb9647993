import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { forkJoin, map, switchMap } from 'rxjs';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig, type ListTap } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { ApplicationProvider } from '@/providers/application.provider';
import { InputRequestProvider } from '@/providers/input-request.provider';
import { PageProvider } from '@/providers/page.provider';
import type { ConnectorLink } from './connector-link';
import { Pairing, type PairingRow, type Status, statusOf } from './pairing';
import type { PairingConfig, VendorRecord } from './pairing-config';
import { type Relay, relayCommands } from './relay';
import { type Phase, isLost, nameFailures, save } from './save';
import { SaveBar } from './save-bar.component';

const COLOURS: Record<Status, string> = {
  created: 'badge-green',
  broken: 'badge-red',
  create: 'badge-grey',
  compatibilize: 'badge-grey',
  delete: 'badge-red',
  do_not_do_anything: 'badge-grey',
  fail: 'badge-red',
};

const LABELS = { undo: 'modules.pairing.undo', trash: 'modules.pairing.remove', close: 'common.cancel' } as const;

/**
 * A whole page on which a manager pairs the portal's records with those of an external system:
 *
 *     <q-pairing-page [title]="'...' | t" [of]="divisions">controls of the page's own</q-pairing-page>
 */
@Component({
  selector: 'q-pairing-page',
  imports: [
    Empty,
    Header,
    IonContent,
    IonIcon,
    IonItem,
    IonList,
    IonToggle,
    List,
    Pending,
    PortalLabel,
    Refresher,
    SaveBar,
    TextPipe,
  ],
  templateUrl: './pairing-page.component.html',
  styleUrl: './pairing-page.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PairingPage<Own extends object, Vendor extends VendorRecord> {
  readonly title = input.required<string>();
  readonly of = input.required<PairingConfig<Own, Vendor>>();

  protected readonly pairing = computed(() => new Pairing(this.of()));
  protected readonly isAutomatic = signal(false);
  /** The rows of a save. They are drawn anew once it is done, not with each of hundreds of answers. */
  private readonly saved = signal<PairingRow<Own, Vendor>[] | undefined>(undefined);
  protected readonly rows = computed(() => {
    const { shows = () => true } = this.of();
    return (
      this.saved() ??
      this.pairing()
        .rows()
        .filter(({ own }) => shows(own))
    );
  });

  /** How many a save would change. */
  protected readonly planned = computed(() => this.rows().filter(({ plan, error }) => plan && !error).length);

  /** What there is to pair lies in `pairing`; here is where it comes from. */
  protected readonly system = load(() =>
    this.applications.findInstalled(this.of().category).pipe(
      switchMap(({ portal: { id_portal }, install }) => {
        const { category, byInstall, group, all, load, system } = this.of();
        const route = { id_portal, ...(byInstall && { id_install: install.id_install }) };
        const relay: Relay = {
          id_portal,
          install,
          run: (event, request) =>
            this.inputRequest.inputRequestExecute(route, event, request, { 'has-category': category }),
        };
        return forkJoin({
          own: load(relay),
          vendor: relay.run<Vendor[] | null>(all, { replace_url_params: { id_portal } }),
          links: relay.run<ConnectorLink[] | null>('connector_link_all', { replace_url_params: { group } }),
        }).pipe(
          map(lists => {
            this.pairing().load(lists);
            this.isOutdated = false;
            return { relay, name: system ?? install.application?.name ?? '' };
          }),
        );
      }),
    ),
  );
  protected readonly help = computed(() => {
    const system = this.system.value();
    const own = system && this.of().texts.help?.(system.name);
    const common = [
      t('modules.pairing.help.tap'),
      t('modules.pairing.help.paired'),
      t('modules.pairing.help.planned'),
      t('modules.pairing.help.failed'),
    ];
    return own ? [own, ...common] : common;
  });

  protected readonly list: ListConfig<PairingRow<Own, Vendor>> = {
    item: {
      title: ({ own }) => this.titleOf(own),
      subtitle: row => {
        const { ownName, ownText } = this.of();
        return joinTexts([ownName?.(row.own) && ownText(row.own), `→ ${this.planText(row)}`], '\n');
      },
      badgeSubtitle: row => t(`modules.pairing.status.${statusOf(row)}`),
      badgeSubtitleClass: row => COLOURS[statusOf(row)],
      description: 'error',
      iconExtra: row => this.of().actions?.(row).length && 'more',
      iconExtraLabel: t('common.options'),
      iconRight: row => actionOf(row),
      iconRightClass: row => (actionOf(row) === 'undo' ? '' : 'badge-grey'),
      iconRightLabel: row => t(LABELS[actionOf(row) ?? 'undo']),
      textWrap: true,
    },
  };

  /** Whether there may be more by now than the rows show. */
  private isOutdated = false;
  private readonly nav = inject(Nav);
  private readonly applications = inject(ApplicationProvider);
  private readonly inputRequest = inject(InputRequestProvider);
  private readonly pageProvider = inject(PageProvider);

  protected async tap({ row, icon }: ListTap<PairingRow<Own, Vendor>>) {
    const { actions, texts } = this.of();
    if (icon === 'extra') return this.pageProvider.showActions(this.ownText(row.own), actions!(row));
    if (!icon) return this.choose(row);
    const action = actionOf(row);
    // A creation that has failed is tried again.
    const read = [...this.creations(), ...(row.plan === 'new' ? [this.pairing().idOf(row.own)] : [])];
    if (action === 'trash' && !(await this.ask({ message: texts.remove, danger: true }))) return;
    if (action === 'undo') this.pairing().undo(row.own);
    else this.pairing().remove(row.own);
    await this.saveIfAutomatic(read);
  }

  protected switchAutomatic(on: boolean) {
    const { creates, undoes } = this.of().automatic!;
    this.isAutomatic.set(on);
    if (on && creates) this.pairing().createAll();
    if (!on && undoes) this.pairing().undoCreations();
  }

  protected async removeAll(message: string) {
    if (!(await this.ask({ message, danger: true }))) return;
    this.pairing().removeAll();
    await this.saveIfAutomatic();
  }

  /** Creates nothing of which the user has not read. */
  protected async save(isRetry = false, read = this.creations()): Promise<void> {
    if (this.saved()) return;
    const { group, create, commands, texts } = this.of();
    const pairing = this.pairing();
    const created = new Set(this.creations().filter(id => read.includes(id)));
    // Others may have created it meanwhile, as may a save that got no answer.
    this.isOutdated ||= !!created.size;
    if (this.isOutdated) await this.system.need({ fresh: true });
    if (this.isOutdated) return;

    const loading = this.pageProvider.waiting();
    const rows = this.rows();
    const planned = rows.filter(({ own, plan }) => plan !== 'new' || created.has(pairing.idOf(own)));
    // Earlier failures are told again only when there is nothing else to save.
    const asksAgain = !planned.some(({ plan, error }) => plan && !error);
    this.saved.set(rows);
    this.system.cancel();
    const { relay } = this.system.value()!;
    const phases: Record<Phase, string> = { removing: t('modules.pairing.removing'), ...texts };
    const all = { ...relayCommands<Own, Vendor>(relay, create), ...commands?.(relay) };
    const enter = (phase: Phase) => loading.setText(phases[phase]);
    const failure = await save(pairing, planned, group, all, { enter, isRetry });
    this.system.cancel();
    this.isOutdated = !!failure;
    this.saved.set(undefined);
    await loading.close();

    const title = t('common.error');
    const failed = this.rows().filter(({ error }) => error);
    if (isLost(failure)) {
      await this.pageProvider.showError(failure, { title });
    } else if (failure || (failed.length && asksAgain)) {
      const reasons = failed.map(({ own, error }) => `${this.ownText(own)}: ${error}`);
      const message = nameFailures(t('modules.pairing.unfinished'), reasons);
      if (await this.pageProvider.confirm({ title, message, yes: t('common.retry'), no: t('common.ok') })) {
        for (const { own } of failed) pairing.update(own, () => ({ error: undefined }));
        return this.save(true, [...read, ...failed.map(({ own }) => pairing.idOf(own))]);
      }
      if (this.isOutdated) await this.system.refresh();
    } else {
      await this.pageProvider.showAlert(t('modules.pairing.finished'), t('common.success'), t('common.ok'));
    }
  }

  private async choose({ own }: PairingRow<Own, Vendor>) {
    const { choosesByText, ofPeople, texts } = this.of();
    const read = this.creations();
    const choices = this.pairing().choices(own);
    const nameOf = (vendor: Vendor) =>
      choosesByText ? this.vendorText(vendor) : vendor.name || this.pairing().idOf(vendor);
    const shown = (vendors: Vendor[]) => vendors.map(vendor => ({ ...vendor, name: nameOf(vendor) }));
    const picker = this.nav.modal(ofPeople ? 'select-user' : 'select-user-unit-1', {
      title: this.titleOf(own),
      data: shown(choices),
      proposals: shown(this.pairing().matches(own, choices)),
      newRecord: texts.new,
      confirmNew: () => this.ask({ message: texts.create }),
    });
    const chosen = (await picker.closed) as Vendor | 'new' | undefined;
    if (!chosen) return;
    if (chosen === 'new') read.push(this.pairing().idOf(own));
    this.pairing().choose(own, chosen);
    await this.saveIfAutomatic(read);
  }

  private async saveIfAutomatic(read?: string[]) {
    if (this.isAutomatic()) await this.save(false, read);
  }

  /** For which rows a record is to be created. */
  private creations() {
    return this.rows().flatMap(({ own, plan, error }) => (plan === 'new' && !error ? this.pairing().idOf(own) : []));
  }

  private ask(question: { message: string; danger?: boolean }) {
    return this.pageProvider.confirm({
      title: t('common.warning'),
      yes: t('common.ok'),
      no: t('common.cancel'),
      ...question,
    });
  }

  private planText({ plan, paired }: PairingRow<Own, Vendor>) {
    const { texts } = this.of();
    if (plan === 'new') return texts.new;
    const vendor = typeof plan === 'object' ? plan : paired;
    return vendor ? this.vendorText(vendor) : texts.select;
  }

  private titleOf(own: Own) {
    return this.of().ownName?.(own) || this.ownText(own);
  }

  /** Records without a name have their id. */
  private ownText(own: Own) {
    const { ownName, ownText } = this.of();
    return joinTexts([ownName?.(own), ownText(own)]) || this.pairing().idOf(own);
  }

  private vendorText(vendor: Vendor) {
    return this.of().vendorText?.(vendor) || vendor.name || this.pairing().idOf(vendor);
  }
}

/** What the button at a row does: undoes what was decided or has failed, removes what is stored, or drops a plan. */
function actionOf({ error, links, plan }: PairingRow<unknown, unknown>): keyof typeof LABELS | undefined {
  if (error || (links.length && plan)) return 'undo';
  if (links.length) return 'trash';
  return plan ? 'close' : undefined;
}

import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { from, switchMap, tap } from 'rxjs';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Install } from '@/app/records';
import { searchIn } from '@/app/search';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig, type ListTap } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Segment } from '@/components/segment/segment.component';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { SaveBar } from '@/modules/pairing/save-bar.component';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { BulkPairing, type BulkLists, type BulkRecord, type BulkStatus, describe } from './bulk-pairing';
import { peopleFromSiam, peopleToSiam, residentProfiles, visitorProfiles } from './bulk-pairings';
import { SiamPingCard } from './siam-ping.component';

const COLOURS: Record<BulkStatus, string> = {
  compatibilized: 'badge-green',
  suggested: 'badge-orange',
  unassigned: 'badge-red',
};

/** A line of the page: a record or, where a whole block is paired at once, all those of the block. */
interface Entry {
  text: string;
  rows: BulkRecord[];
}

/**
 * Pairs a portal with a SIAM in bulk: the people of one side with those of the other or, under the other names of the page,
 * the units with the access profiles of their residents or visitors.
 */
@Component({
  selector: 'access-control-integration-user-unit',
  imports: [
    Empty,
    Header,
    IonContent,
    IonItem,
    IonList,
    IonToggle,
    IonToolbar,
    List,
    Pending,
    PortalLabel,
    Refresher,
    SaveBar,
    Segment,
    SiamPingCard,
    TextPipe,
  ],
  templateUrl: './bulk-pairing.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BulkPairingPage {
  readonly install = input.required<Install>();
  /** Whether people of the SIAM are brought to the platform. */
  readonly is_vendor = input(false);

  private readonly nav = inject(Nav);
  protected readonly of = computed(() => {
    if (this.nav.name === 'access-control-integration-compatibilization-access-profiles') return residentProfiles();
    if (this.nav.name !== 'access-control-integration-user-unit') return visitorProfiles();
    return this.is_vendor() ? peopleFromSiam() : peopleToSiam();
  });
  protected readonly pairing = computed(() => new BulkPairing(this.of()));
  /** What there is to pair lies in `pairing`; here is where it comes from. */
  protected readonly system = load(() => {
    const { event, body } = this.of().load;
    return from(this.session.registerAppToken(this.install().token ?? '')).pipe(
      switchMap(() => this.integration.run<BulkLists | null>(this.install(), event, {}, body)),
      tap(lists => {
        this.pairing().load(lists);
        this.isOutdated = false;
      }),
    );
  });

  protected readonly search = signal('');
  /** A search goes through all. */
  protected readonly part = linkedSignal<string, BulkStatus | 'all' | undefined>({
    source: this.search,
    computation: (search, last) => (search ? 'all' : last ? last.value : this.of().parts[0]?.value),
  });
  protected readonly byDivision = signal(false);
  /** The rows of the part. One that the user has just paired stays in sight. */
  private readonly shown = linkedSignal({
    source: () => {
      const part = this.part();
      const isIn = (status: BulkStatus) => (part ? part === 'all' || part === status : status !== 'compatibilized');
      const rows = this.pairing().rows();
      return { part, rows, found: rows.filter(row => isIn(this.pairing().statusOf(row))) };
    },
    computation: (
      { part, rows, found },
      last?: { source: { part?: string; rows: BulkRecord[] }; value: BulkRecord[] },
    ) => {
      if (last?.source.part !== part || last?.source.rows !== rows) return found;
      const seen = new Set([...last.value, ...found]);
      return rows.filter(row => seen.has(row));
    },
  });
  protected readonly entries = computed((): Entry[] => {
    if (this.byDivision()) return divide(this.pairing().rows());
    return searchIn(this.shown(), this.search(), searchedText).map(row => ({ text: describe(row), rows: [row] }));
  });

  private readonly name = computed(() => this.install().application?.name ?? '');
  protected readonly label = computed(() => {
    const sides = [t('modules.pairing.own'), this.name()];
    const { task, side, open } = this.of();
    const direction = `${task}: ${(side === 'gateway' ? sides : sides.reverse()).join(' → ')}`;
    return joinTexts([direction, !!this.entries().length && open(this.pairing().lists(), this.name())], '. ');
  });
  protected readonly list: ListConfig<Entry> = {
    item: {
      title: 'text',
      subtitle: ({ rows }) => joinTexts([`→ ${this.partnersOf(rows)}`, ...this.contactOf(rows[0]!)], '\n'),
      badgeSubtitle: ({ rows }) =>
        t(`modules.access-control-integration.compatibilization.view.${this.statusOf(rows)}`),
      badgeSubtitleClass: ({ rows }) => COLOURS[this.statusOf(rows)],
      iconRight: ({ rows }) => rows.some(row => this.pairing().plans().has(row)) && 'close',
      iconRightClass: 'badge-grey',
      iconRightLabel: t('common.cancel'),
      textWrap: true,
    },
  };

  /** Whether there may be more by now than the rows show. */
  private isOutdated = false;
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected ionViewDidEnter() {
    if (!this.is_vendor()) return;
    const order = t('modules.access-control-integration.compatibilization.messages.alert.compatibilization_order');
    void this.pageProvider.showAlert(`${order} ${this.name()}`, t('common.warning'), t('common.ok'));
  }

  protected async tap({ row: { text, rows }, icon }: ListTap<Entry>) {
    if (icon) return this.pairing().drop(rows);
    const { choices, proposals } = this.pairing().choicesFor(rows);
    const picker = this.nav.modal('compatibilization-select-user-unit', {
      title: text,
      data: choices.map(toPick),
      proposals: proposals.map(toPick),
      confirmNew: this.of().oneToOne
        ? () => this.confirm(t('modules.access-control-integration.compatibilization.messages.new_user'))
        : undefined,
    });
    const picked = (await picker.closed) as ReturnType<typeof toPick> | 'new' | undefined;
    if (picked) this.pairing().choose(rows, picked === 'new' ? picked : picked.choice);
  }

  protected async save() {
    const { save, texts } = this.of();
    // Others may have created somebody meanwhile, as may a save that got no answer.
    this.isOutdated ||= [...this.pairing().plans().values()].includes('new');
    if (this.isOutdated) await this.system.need({ fresh: true });
    if (this.isOutdated) return;
    if (this.pairing().plans().size) {
      const question = t('modules.access-control-integration.compatibilization.view.persist_compatibilization');
      if (!(await this.confirm(`${question}?`))) return;
      const saving = this.integration.run<BulkLists | null>(this.install(), save, {}, this.pairing().body());
      this.system.cancel();
      const lists = await this.pageProvider.waitFor(saving, { text: texts.saving });
      this.system.cancel();
      this.isOutdated = lists === undefined;
      if (lists === undefined) return;
      this.pairing().saved(lists);
    }
    await this.pageProvider.showAlert(texts.saved, t('common.success'), t('common.ok'));
  }

  private confirm(title: string) {
    return this.pageProvider.confirm({ title, yes: t('common.confirm'), no: t('common.cancel') });
  }

  /** What the rows are paired with, once all are. */
  private partnersOf(rows: BulkRecord[]) {
    const names = rows.map(row => {
      const partner = this.pairing().partnerOf(row);
      return partner === 'new' ? t('modules.select-user.view.new_record') : partner && describe(partner);
    });
    return names.every(Boolean) ? [...new Set(names)].join(', ') : this.of().texts.select;
  }

  private contactOf(row: BulkRecord) {
    const partner = this.pairing().partnerOf(row);
    return typeof partner === 'object' ? [partner.email, partner.phones?.[0]?.number] : [];
  }

  /** The status of a line with several rows: that of the row for which the most is left to do. */
  private statusOf(rows: BulkRecord[]) {
    const statuses = rows.map(row => this.pairing().statusOf(row));
    return (['unassigned', 'suggested'] as const).find(status => statuses.includes(status)) ?? 'compatibilized';
  }
}

/** The blocks, those with whole numbers as their ids first. */
function divide(rows: BulkRecord[]): Entry[] {
  const blocks: Record<string, Entry> = {};
  for (const row of rows) {
    const id = row.id_division ?? '-';
    (blocks[id] ??= { text: row.division || row.division_name || `${id}`, rows: [] }).rows.push(row);
  }
  return Object.values(blocks);
}

const searchedText = ({ name, surname, division, division_name }: BulkRecord) =>
  [name, surname, division_name ?? division].join('');

const toPick = (choice: BulkRecord) => ({ name: describe(choice), email: choice.email ?? '', choice });

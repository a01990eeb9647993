import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import dayjs from 'dayjs';
import { skip } from 'rxjs';
import { clock } from '@/app/clock';
import { UnitLabelPipe, formatDate } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { searchIn } from '@/app/search';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { List } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Segment } from '@/components/segment/segment.component';
import { BillingProvider } from '@/modules/billing/billing.provider';
import type { BillingConfig } from '@/modules/billing/records';
import { SlipActions } from '@/modules/billing/slip-actions';
import { historyRows, slipRows, titleOf } from '@/modules/billing/slip-rows';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { DivisionProvider } from '@/providers/structure.provider';

type Part = 'billings' | 'history';

/** The slips of a unit: those to pay now and, where the portal offers it, its history. */
@Component({
  selector: 'billing-index-page',
  imports: [
    Empty,
    Header,
    IonContent,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    ItemDate,
    ItemGroup,
    List,
    Pending,
    ReactiveFormsModule,
    Refresher,
    Segment,
    TextPipe,
    UnitLabelPipe,
  ],
  templateUrl: './billing.page.html',
  styles: `
    .pair {
      margin: 12px 12px -12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BillingIndexPage {
  protected readonly nav = inject(Nav);
  protected readonly actions = inject(SlipActions);
  private readonly billingProvider = inject(BillingProvider);
  private readonly configLoader = inject(ConfigLoader);
  private readonly divisionProvider = inject(DivisionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected readonly parts = [
    { value: 'billings' as const, label: t('common.pages.billing_unit') },
    { value: 'history' as const, label: t('modules.billing.index.history') },
  ];
  protected readonly part = signal<Part>('billings');
  protected readonly search = signal('');
  protected readonly slipRows = slipRows;
  protected readonly historyRows = historyRows;

  protected readonly words = computed(() => this.session.portal()?.nomenclatures);
  /** The user's own units; a manager's are all. */
  protected readonly ownUnits = computed(() => this.session.portal()?.units ?? []);
  protected readonly config = load(() =>
    this.configLoader.load<{ billing?: BillingConfig }>({ billing: ['has_history', 'has_manager_access'] }),
  );
  private readonly seesAll = computed(() => !!this.config.value()?.billing?.has_manager_access);
  /** Undefined as long as it is not known, and for those who choose among several units. */
  private readonly onlyUnit = computed(() =>
    this.config.value() && !this.seesAll() && this.ownUnits().length === 1 ? this.ownUnits()[0] : undefined,
  );
  protected readonly choosesUnit = computed(() => !!this.config.value() && !this.onlyUnit());

  protected readonly divisions = load(
    seesAll =>
      this.divisionProvider.findAll(this.session.idPortal()!, seesAll ? undefined : { only_my_divisions: true }),
    () => (this.session.idPortal() && this.choosesUnit() ? this.seesAll() : undefined),
  );
  protected readonly id_division = signal<number | undefined>(undefined);
  protected readonly units = load(id_division => {
    const division = this.divisions.value()?.find(one => isSameId(one.id_division, id_division));
    const id_portal = division?.id_portal ?? this.session.idPortal()!;
    return this.billingProvider.getUnits(id_portal, id_division, !this.seesAll());
  }, this.id_division);
  protected readonly id_unit = linkedSignal<number | undefined, number | undefined>({
    source: this.id_division,
    computation: () => undefined,
  });
  protected readonly slips = load(
    id_unit => this.billingProvider.getFromUnit(this.session.idPortal()!, id_unit),
    () => this.onlyUnit()?.id_unit ?? this.id_unit(),
  );
  protected readonly found = computed(() => searchIn(this.slips.value(), this.search(), titleOf));

  protected readonly start = new FormControl(dayjs().startOf('month').subtract(5, 'month').format('YYYY-MM-DD'));
  private readonly start_date = toSignal(this.start.valueChanges, { initialValue: this.start.value });
  protected readonly historyUnit = signal<number | undefined>(undefined);
  protected readonly history = load(
    ({ id_unit, start_date }) => this.billingProvider.getHistory(this.session.idPortal()!, id_unit, start_date),
    () => {
      const id_unit = this.historyUnit();
      return id_unit ? { id_unit, start_date: this.start_date()! } : undefined;
    },
  );

  constructor() {
    const appReview = inject(AppReviewProvider);
    appReview.addPoint(5);
    appReview.display();
    // A tab stays open for days. Each brings new slips, and others fall due.
    const now = clock(60_000);
    toObservable(computed(() => formatDate(now())))
      .pipe(skip(1))
      .subscribe(() => void this.slips.refresh());
  }

  protected async chooseDivision(id_division: number) {
    this.id_division.set(id_division);
    await this.units.reload();
    if (this.units.value() || this.units.error() || this.units.isLoading()) return;
    const title = t('modules.billing.index.without_units', this.words());
    await this.pageProvider.showAlert('', title, t('common.cancel'));
  }

  protected chooseUnit(id_unit: number) {
    this.id_unit.set(id_unit);
    this.historyUnit.set(undefined);
  }

  protected show(part?: Part) {
    if (!part || part === this.part()) return;
    this.part.set(part);
    if (part !== 'history') return;
    const [unit, ...others] = this.ownUnits();
    if (unit && !others.length) {
      this.historyUnit.set(unit.id_unit);
      void this.history.reload();
    } else if (!this.historyUnit()) {
      // The one whose slips the user has looked at.
      this.historyUnit.set(this.ownUnits().find(({ id_unit }) => isSameId(id_unit, this.id_unit()))?.id_unit);
    }
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonAccordion } from '@ionic/angular/ion-accordion';
import { IonAccordionGroup } from '@ionic/angular/ion-accordion-group';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import dayjs from 'dayjs';
import { UnitLabelPipe, unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Segment } from '@/components/segment/segment.component';
import { ConsumptionChart } from '@/modules/consumption-history/consumption-chart.component';
import { ConsumptionReadings } from '@/modules/consumption-history/consumption-readings.component';
import type { ConsumptionHistoryEntry, ConsumptionUnit } from '@/modules/consumption-history/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { SessionProvider } from '@/providers/session.provider';

interface Settings {
  consumption_history?: { has_access?: boolean; units?: ConsumptionUnit[] };
}

/** What a unit's meters have counted, year by year. Who has several units chooses one first. */
@Component({
  selector: 'consumption-history-page',
  imports: [
    ConsumptionChart,
    ConsumptionReadings,
    Empty,
    Header,
    IonAccordion,
    IonAccordionGroup,
    IonButton,
    IonButtons,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonToolbar,
    List,
    Pending,
    Refresher,
    Segment,
    TextPipe,
    UnitLabelPipe,
  ],
  templateUrl: './consumption-history.page.html',
  styles: `
    .years {
      text-align: center;
    }
    strong {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ConsumptionHistoryPage {
  /** The unit that was chosen. */
  readonly unitSelected = input<ConsumptionUnit>();

  protected readonly settings = load(
    () => this.configLoader.load<Settings>({ consumption_history: ['has_access', 'units'] }),
    () => (this.unitSelected() ? null : true),
  );
  protected readonly config = computed(() => this.settings.value()?.consumption_history);
  protected readonly unit = computed(() => {
    const { has_access, units } = this.config() ?? {};
    return this.unitSelected() ?? (has_access && units?.length === 1 ? units[0] : undefined);
  });

  protected readonly year = signal(dayjs().year());
  protected readonly entries = load(
    request => this.api.get<ConsumptionHistoryEntry[] | null>(request),
    () => {
      const [unit, year] = [this.unit(), this.year()];
      return unit && path`portal/${this.session.idPortal()!}/consumption?year=${year}&id_unit=${unit.id_unit}`;
    },
  );
  /** A year without data may follow one that has some. */
  protected readonly hasPrevious = computed(
    () => !this.entries.isLoading() && (this.entries.value()?.some(({ has_previous }) => has_previous) ?? true),
  );
  protected readonly hasNext = computed(() => !this.entries.isLoading() && this.year() < dayjs().year());

  protected readonly tab = signal<'graphic' | 'list'>('graphic');
  protected readonly tabs = [
    { value: 'graphic' as const, label: t('modules.consumption-history.index.tabs.graphic'), icons: ['analytics'] },
    { value: 'list' as const, label: t('modules.consumption-history.index.tabs.list'), icons: ['list'] },
  ];
  protected readonly title = computed(() => {
    const isCompared = this.tab() === 'graphic' && this.entries.value()?.some(({ has_previous }) => has_previous);
    return isCompared ? `${this.year() - 1} / ${this.year()}` : this.year();
  });
  /** The meters that the tab has something of, and those whose readings the user has opened there. */
  protected readonly shown = computed(
    () => this.entries.value()?.filter(entry => entry[this.tab()]?.months?.length) ?? [],
  );
  protected readonly opened = signal<string[]>([]);

  protected readonly list: ListConfig<ConsumptionUnit> = {
    item: { title: unitLabel, iconLeft: 'home', textWrap: true },
  };

  private readonly api = inject(ApiProvider);
  private readonly configLoader = inject(ConfigLoader);
  private readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);

  protected open(unitSelected: ConsumptionUnit) {
    this.nav.modal('consumption-history', { unitSelected });
  }
}

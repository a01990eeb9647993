import { ChangeDetectionStrategy, Component, computed, input, output, signal } from '@angular/core';
import { type FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { formatDate } from '@/app/format';
import type { Loaded } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { Chips } from '@/components/chips/chips.component';
import type { Option } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { Segment } from '@/components/segment/segment.component';
import { SendButton } from '@/components/send-button/send-button.component';

/** What the accesses are narrowed down to, any number of the options. */
export interface Choice {
  /** Its control in the form. */
  name: string;
  label: string;
  /** Undefined as long as they are on their way. */
  options?: Option[];
  /** There may be hundreds: they are chosen from a list instead of being chips. */
  many?: boolean;
}

/** The controls of the period that every report has: that day, or still to be chosen. */
export const periodControls = (day?: Date) => ({
  date_start: [formatDate(day, 'YYYY-MM-DD') || null, Validators.required],
  date_end: [formatDate(day, 'YYYY-MM-DD') || null, Validators.required],
  time_start: null as string | null,
  time_end: null as string | null,
});

/** The options that a list of the platform gives: none where it has none. */
export function toOptions<T>(list: Loaded<T[]>, toOption: (row: T) => Option): Option[] | undefined {
  const isMissing = list.isLoading() || list.error();
  return (list.value() ?? (isMissing ? undefined : []))?.map(toOption);
}

/** An id as the reports take it: some lists write their numbers as texts. */
export const toId = (id: number | string) => (Number.isNaN(Number(id)) ? id : Number(id));

/**
 * A whole page that asks which accesses a report is to show: the period, and what else the report knows. Fields of the
 * report's own go inside, below the times.
 */
@Component({
  selector: 'access-report-filter',
  imports: [
    Chips,
    Header,
    IonContent,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    ItemDate,
    ItemGroup,
    Pending,
    ReactiveFormsModule,
    Segment,
    SendButton,
    TextPipe,
  ],
  templateUrl: './access-report-filter.component.html',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccessReportFilter {
  readonly form = input.required<FormGroup>();
  readonly choices = input.required<Choice[]>();
  /** What fewer people need has a tab of its own. */
  readonly advanced = input<Choice[]>();
  /** Where the options come from that are on their way. */
  readonly of = input.required<Loaded<unknown>>();
  /** The user wants to see the accesses, and the form is complete. */
  readonly asked = output();

  protected readonly tabs = [
    { value: 'filters' as const, label: t('modules.access-control-integration.report.access.filters') },
    { value: 'advanced' as const, label: t('modules.access-control-integration.report.access.advanced') },
  ];
  protected readonly tab = signal<'filters' | 'advanced'>('filters');
  /** The choices of the tab, without those that have nothing to choose from. */
  protected readonly shown = computed(() =>
    (this.tab() === 'advanced' ? this.advanced()! : this.choices()).filter(({ options }) => options?.length !== 0),
  );
  protected readonly isReady = computed(() => this.shown().every(({ options }) => options));

  protected submit(): void {
    if (this.form().valid) this.asked.emit();
    // The fields that have to be filled in are in that tab.
    else this.tab.set('filters');
  }
}

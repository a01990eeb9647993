import {
  ChangeDetectionStrategy,
  Component,
  type OnDestroy,
  ViewEncapsulation,
  booleanAttribute,
  computed,
  forwardRef,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonModal } from '@ionic/angular/ion-modal';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import dayjs, { type Dayjs } from 'dayjs';
import { toDate } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { ItemButton } from '../item-button/item-button.component';
import { readDate, writeDate } from './date-text';
import { DatetimeLabels } from './datetime-labels.directive';

type TimeUnit = 'hour' | 'minute' | 'second';

/** A limit may be a year, a month or a day. */
const unitOf = (limit: string) => (limit.length > 7 ? 'day' : limit.length > 4 ? 'month' : 'year');

const range = (length: number) => Array.from({ length }, (_, i) => i);

/**
 * A date or a time in a form:
 *
 *     <q-item-date formControlName="date_of_birth" label="Nascimento" birth />
 *     <q-item-date formControlName="start" label="Hora" format="HH:mm" [minuteValues]="[0, 30]" clearable />
 *
 * The format says what is chosen. The control holds "YYYY-MM-DD", a time as its format says, or an ISO date-time with
 * the phone's offset, or with `utc` in universal time. A value that is already there keeps its own form.
 */
@Component({
  selector: 'q-item-date',
  imports: [
    DatetimeLabels,
    IonButton,
    IonDatetime,
    IonModal,
    IonPicker,
    IonPickerColumn,
    IonPickerColumnOption,
    ItemButton,
    TextPipe,
  ],
  templateUrl: './item-date.component.html',
  styleUrl: './item-date.component.css',
  encapsulation: ViewEncapsulation.None,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => ItemDate), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemDate implements ControlValueAccessor, OnDestroy {
  readonly label = input.required<string>();
  /** The page shows the label itself, above the field. */
  readonly labelHidden = input(false, { transform: booleanAttribute });
  readonly placeholder = input<string>();
  /** Made of DD, MM, MMMM, YYYY, HH, mm and ss. */
  readonly format = input('DD/MM/YYYY');
  /** The first and the last date, or year, to choose. Each year takes its time to be drawn. */
  readonly min = input<string>();
  readonly max = input<string>(`${dayjs().year() + 20}`);
  readonly hourValues = input<number[]>(range(24));
  readonly minuteValues = input<number[]>(range(60));
  /** A date of birth: on wheels, with none in the future. An empty field starts at the year of a grown-up. */
  readonly birth = input(false, { transform: booleanAttribute });
  /** Offers "Limpar", which empties the field. */
  readonly clearable = input(false, { transform: booleanAttribute });
  /** The control holds a moment in universal time, such as "2026-05-03T03:00:00.000Z" for a day. */
  readonly utc = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });

  protected readonly value = signal<string | null>(null);
  protected readonly disabled = signal(false);
  protected readonly text = computed(() => readDate(this.value())?.format(this.format()));
  /** What is chosen so far, while the field is open. */
  protected readonly draft = signal<Dayjs | undefined>(undefined);

  protected readonly earliest = computed(() => this.min() || (this.birth() ? '1900' : `${dayjs().year() - 20}`));
  protected readonly latest = computed(() => (this.birth() ? dayjs().format('YYYY-MM-DD') : this.max()));
  /** Which part of a date is chosen. */
  protected readonly dateParts = computed(() => {
    const format = this.format();
    if (format.includes('D')) return 'date';
    if (format.includes('M')) return format.includes('Y') ? 'month-year' : 'month';
    return format.includes('Y') ? 'year' : undefined;
  });
  protected readonly timeParts = computed(() =>
    [
      { unit: 'hour' as const, label: t('common.time.hour'), code: 'HH', values: this.hourValues() },
      { unit: 'minute' as const, label: t('common.time.minute'), code: 'mm', values: this.minuteValues() },
      { unit: 'second' as const, label: t('common.time.second'), code: 'ss', values: range(60) },
    ].filter(({ code }) => this.format().includes(code)),
  );

  /** How the value of an empty field is written. */
  private readonly emptyForm = computed(() => {
    if (this.utc()) return 'Z';
    if (!this.dateParts()) return '00:00:00'.slice(0, this.format().length);
    return this.timeParts().length ? 'T00:00-00:00' : 'YYYY-MM-DD';
  });
  private changed: (value: string | null) => void = () => {};
  private touched = () => {};
  private readonly sheet = viewChild<IonModal>('sheet');

  /** The user may leave the page while the sheet is still opening. */
  ngOnDestroy(): void {
    void this.sheet()?.dismiss();
  }

  protected open(): void {
    const start = dayjs()
      .startOf(this.timeParts().length ? 'minute' : 'day')
      .subtract(this.birth() ? 30 : 0, 'year');
    let date = this.limit(readDate(this.value()) ?? start);
    const isOffered = () => this.timeParts().every(({ unit, values }) => values.includes(date.get(unit)));
    for (let minute = 0; minute < 24 * 60 && !isOffered(); minute++) date = date.add(1, 'minute');
    this.draft.set(date);
  }

  /** The nearest date that can be chosen. */
  private limit(date: Dayjs): Dayjs {
    const [min, max] = [this.earliest(), this.latest()];
    if (date.isBefore(min, unitOf(min))) return toDate(min)!;
    return max && date.isAfter(max, unitOf(max)) ? toDate(max)! : date;
  }

  protected chooseDate(text: unknown): void {
    const chosen = dayjs(text as string);
    const month = this.draft()!.year(chosen.year()).month(chosen.month());
    this.draft.set(this.dateParts() === 'date' ? month.date(chosen.date()) : month);
  }

  protected chooseTime(unit: TimeUnit, value: unknown): void {
    this.draft.set(this.draft()!.set(unit, value as number));
  }

  protected confirm(): void {
    this.set(writeDate(this.draft()!, this.value() || this.emptyForm()));
  }

  protected closed(): void {
    this.draft.set(undefined);
    this.touched();
  }

  protected set(value: string | null): void {
    this.value.set(value);
    this.changed(value);
  }

  writeValue(value: string | null): void {
    this.value.set(value);
  }

  registerOnChange(changed: (value: string | null) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled.set(disabled);
  }
}

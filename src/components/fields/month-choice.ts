import dayjs from 'dayjs';
import { monthNames } from '@/app/format';
import { t } from '@/app/texts';
import type { Field } from './fields.component';

/**
 * A year and a month to choose, as numbers. The form starts with the month before this one:
 *
 *     protected readonly month = monthChoice();
 *     protected readonly form = inject(NonNullableFormBuilder).group(this.month.values);
 *
 *     <q-fields [fields]="month.fields" />
 */
export function monthChoice() {
  const last = dayjs().subtract(1, 'month');
  const months = monthNames.map((label, i) => ({ code: i + 1, label }));
  const fields: Field<{ year: number; month: number }>[] = [
    yearField(),
    { name: 'month', label: t('common.month'), options: months },
  ];
  return { fields, values: { year: last.year(), month: last.month() + 1 } };
}

/** A year alone, from the next one back. */
export function yearField(): Field<{ year: number }> {
  const next = dayjs().year() + 1;
  const years = Array.from({ length: 30 }, (_, i) => next - i);
  return { name: 'year', label: t('common.year'), options: years.map(year => ({ code: year, label: `${year}` })) };
}

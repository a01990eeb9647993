import { FormControl, FormRecord, type ValidatorFn, Validators } from '@angular/forms';
import dayjs from 'dayjs';
import { type TextKey, t } from '@/app/texts';
import type { Field } from '@/components/fields/fields.component';
import { monthChoice, yearField } from '@/components/fields/month-choice';

type Value = string | number | boolean;

interface Control {
  /** What it holds at first. */
  value: Value;
  type?: 'toggle' | 'percentage';
  options?: string[];
}

const toggle: Control = { value: 0, type: 'toggle' };
const percentage: Control = { value: 0, type: 'percentage' };
/** Is sent, but not asked for. */
const hidden: Control = { value: '' };
const select = (value: string, options: string[]): Control => ({ value, options });

/** What each report is for, and what it asks for besides. */
const reports = {
  'payroll-analytic': {
    period: 'month',
    controls: {
      order: select('name', ['employee', 'department', 'name', 'department_session', 'department_session_name']),
      type_payroll: select('month', ['month', 'bonus_1', 'bonus_final', 'simulation']),
      summary_accessories: toggle,
      autonomous: toggle,
      break_department: toggle,
    },
  },
  'vacation': {
    period: 'date',
    controls: {
      date_limit: select('last', ['initial', 'last']),
      order: select('employee', ['code', 'employee', 'department']),
      away: toggle,
      allowance: toggle,
      break_department: toggle,
    },
  },
  'payment-projection': {
    period: 'year',
    controls: { average: toggle, readjust: percentage, anticipation: percentage },
  },
  'payment-receipt': {
    period: 'month',
    controls: {
      type_payroll: select('', ['month', 'bonus_1', 'bonus_final', 'complement', 'salary_advance']),
      id_employee: hidden,
      date_payment: hidden,
    },
  },
  'payment-list': { period: 'month', controls: { id_employee: hidden } },
} satisfies Record<string, { period: 'date' | 'month' | 'year'; controls: Record<string, Control> }>;

export type ReportCode = keyof typeof reports;

/** The form of a report, with its ordinary fields and those that slide from 0 to 100. */
export function makeReportForm(report: ReportCode) {
  const label = (key: string) => t(`modules.personnel-department.${report}.${key}` as TextKey);
  const { period, controls } = reports[report];
  const now = dayjs();
  const start = {
    date: { values: { date: now.month(11).date(30).hour(1).toISOString() }, fields: [] },
    month: monthChoice(),
    year: { values: { year: now.year() }, fields: [yearField()] },
  }[period];
  const form = new FormRecord<FormControl<Value>>({});
  const fields: Field<Record<string, Value>>[] = [...start.fields];
  const percentages: { name: string; label: string }[] = [];
  const add = (name: string, value: Value, validators?: ValidatorFn) =>
    form.addControl(name, new FormControl(value, { nonNullable: true, validators }));
  for (const [name, value] of Object.entries(start.values as Record<string, Value>)) add(name, value);
  for (const [name, { value, type, options }] of Object.entries<Control>(controls)) {
    add(name, value, options && Validators.required);
    if (type === 'percentage') percentages.push({ name, label: label(name) });
    if (type === 'toggle') fields.push({ name, label: label(name), type });
    if (options) {
      const textOf = (code: string) => label(`${name.replace('_payroll', '')}_opts.${code}`);
      fields.push({ name, label: label(name), options: options.map(code => ({ code, label: textOf(code) })) });
    }
  }
  return { form, fields, percentages };
}

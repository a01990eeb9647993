import dayjs, { type ManipulateType } from 'dayjs';
import { add_operation, apply } from 'json-logic-js';
import { type DateValue, toDate } from '@/app/format';
import type { FormLogicAction, FormLogicRule } from './records';

const units = ['seconds', 'minutes', 'hours', 'day', 'week', 'month', 'year'];

const upper = (text: string) => String(text).toUpperCase();

/** What the conditions of forms may do besides the usual. Dates are ISO texts in universal time. */
const operations: Record<string, (...values: never[]) => unknown> = {
  toLowerCase: (text: string) => text && String(text).toLowerCase(),
  toUpperCase: (text: string) => text && upper(text),
  starts_with: (text: string, start: string) => !!text && !!start && upper(text).startsWith(upper(start)),
  ends_with: (text: string, end: string) => !!text && !!end && upper(text).endsWith(upper(end)),
  now: () => dayjs().toISOString(),
  now_date: () => dayjs().toISOString(),
  today_date: () => dayjs().startOf('day').toISOString(),
  today_datetime: () => dayjs().endOf('day').toISOString(),
  date_add: (date: DateValue, amount: unknown, unit: string) =>
    toDate(date)
      ?.add(units.includes(unit) ? Number(amount) : 0, unit as ManipulateType)
      .toISOString() ?? null,
};
for (const [name, operation] of Object.entries(operations)) add_operation(name, operation);

/** Fields hold numbers as texts, of which "900" would be more than "10000". With a zero before it, or long, it is a code. */
const isNumber = (value: unknown) => /^-?(0|[1-9]\d{0,14})(\.\d+)?$/.test(String(value));
// eslint-disable-next-line eqeqeq -- Rules write 10 and "10", and leave out what is null.
const isEqual = (a: unknown, b: unknown) => a == b;
const comparisons: Record<string, typeof isEqual> = {
  '==': isEqual,
  '!=': (a, b) => !isEqual(a, b),
  '<': (a, b) => a! < b!,
  '<=': (a, b) => a! <= b!,
  '>': (a, b) => a! > b!,
  '>=': (a, b) => a! >= b!,
};
for (const [sign, holds] of Object.entries(comparisons)) {
  const compare = (a: unknown, b: unknown) => ([a, b].every(isNumber) ? holds(Number(a), Number(b)) : holds(a, b));
  // With three values the one in the middle lies between the others.
  add_operation(sign, (a: unknown, b: unknown, c?: unknown) => compare(a, b) && (c === undefined || compare(b, c)));
}
// An empty field is no number. Cents add up as on paper.
const numbersIn = (values: unknown[]) => values.map(value => parseFloat(String(value))).filter(value => !isNaN(value));
const addUp = (sum: number, value: number) => Number((sum + value).toFixed(6));
add_operation('+', (...values: unknown[]) => numbersIn(values).reduce(addUp, 0));
add_operation('min', (...values: unknown[]) => numbersIn(values).sort((a, b) => a - b)[0] ?? null);

/** The actions that a rule asks for with these values. */
export function actionsOf(rule: FormLogicRule, values: Record<string, unknown>): FormLogicAction[] {
  try {
    const holds = !!apply(rule.condition as never, { [`form_${rule.id_form}`]: values });
    const actions = (holds ? rule.then_true : undefined) ?? rule.then_false ?? [];
    return actions.filter(({ fields }) => fields);
  } catch (error) {
    // One rule that can't be followed is no reason to leave out the others.
    console.warn(error);
    return [];
  }
}

import type { Billing } from './records';
import { titleOf } from './slip-rows';

it.each<[Partial<Billing>, string]>([
  [{ due_date: '2021-03-10', month_reference: 2, year_reference: 2021, billing_serie: 'A' }, '10/03/2021 - A'],
  [{ due_date: null, month_reference: 3, year_reference: '2021', billing_serie: '' }, '03/2021'],
])('names the slip %o "%s"', (slip, title) => {
  expect(titleOf(slip as Billing)).toBe(title);
});

/*
 * Checks `amountsByMonth` on a tree that `withSubgroups` has flattened, with accounts at different
 * depths, ids as number and as text, and both kinds of money.
 */
import { type GeneralLedgerGroup, amountsByMonth, withSubgroups } from './ledger';

const group = (fields: Partial<GeneralLedgerGroup>): GeneralLedgerGroup => ({
  id: 7,
  title: 'Portaria',
  type: 'expense',
  month: 3,
  year: 2026,
  amount_realized: 0,
  ...fields,
});

describe('the amounts of an account in the months of a year', () => {
  // Id 7 is an expense in months 3 and 12 and revenue in month 5, so the 50 counts only where the
  // account asked about has no type.
  const year = withSubgroups([
    group({ id: 1, groups: [group({ id: 2, groups: [group({ amount_realized: 30 })] })] }),
    group({ id: 1, month: 12, groups: [group({ id: '7', month: 12, amount_realized: 120 })] }),
    group({ id: 7, month: 5, type: 'revenue', amount_realized: 50 }),
  ]);

  it.each([
    ['one kind only', group({}), { 3: 30, 12: 120 }],
    ['both kinds where it has none', group({ type: '' }), { 3: 30, 5: 50, 12: 120 }],
    ['none at all', group({ id: 8 }), {}],
  ])('%s', (_, account, expected) => {
    const amounts = amountsByMonth(year, account).map((amount, i) => [i + 1, amount]);
    expect(amounts).toHaveLength(12);
    expect(Object.fromEntries(amounts.filter(([, amount]) => amount))).toEqual(expected);
  });
});

import { type PlannedCarriedOutReport, type PredictTab, predictMonths } from './predict';

const months = [
  { month: '2024-12', planned: 1000.1, carried_out: 800 },
  { month: '2025-1', planned: 0, carried_out: 0.3 },
  { month: '2025-2', planned: 10 },
];
const report: PlannedCarriedOutReport = {
  revenue: { months },
  expense: { months },
  balance: [
    { month: '2025-01', revenue_planned: 10, expense_planned: 30, revenue_carried_out: 5, expense_carried_out: 5.1 },
  ],
};

describe('the months of the budget', () => {
  it.each<[PredictTab, object[]]>([
    [
      'revenue',
      [
        { label: 'DEZ 24', label_full: 'Dezembro 2024', diff: -200.1, diff_accumulated: -200.1 },
        { label: 'JAN 25', label_full: 'Janeiro 2025', diff: 0.3, diff_accumulated: -199.8 },
        { realized: 0, diff: -10, diff_accumulated: -209.8 },
      ],
    ],
    [
      'expense',
      [
        { diff: 200.1, diff_accumulated: 200.1 },
        { diff: -0.3, diff_accumulated: 199.8 },
        { realized: 0, diff: 10, diff_accumulated: 209.8 },
      ],
    ],
    ['balance', [{ label: 'JAN 25', predict: -20, realized: -0.1, diff: 19.9 }]],
  ])('say of the %s whether it went better than planned', (tab, expected) => {
    expect(predictMonths(report, tab)).toMatchObject(expected);
  });

  it('are none where the report lacks a side', () => {
    expect(predictMonths({ revenue: { months } }, 'balance')).toEqual([]);
    expect(predictMonths({}, 'expense')).toEqual([]);
  });
});

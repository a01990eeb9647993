import { monthChoice } from './month-choice';

describe('the choice of a month', () => {
  afterEach(() => vi.useRealTimers());

  it.each([
    ['2027-01-15', { year: 2026, month: 12 }, 'Dezembro'],
    ['2026-03-31', { year: 2026, month: 2 }, 'Fevereiro'],
  ])('starts on %s with the month before', (today, values, name) => {
    vi.useFakeTimers({ now: new Date(`${today}T12:00:00`), toFake: ['Date'] });
    const choice = monthChoice();
    expect(choice.values).toEqual(values);
    const [years, months] = choice.fields.map(({ options }) => options!);
    expect(years!.map(({ code }) => code)).toContain(values.year);
    expect(months!.find(({ code }) => code === values.month)!.label).toBe(name);
  });
});

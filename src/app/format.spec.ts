import { formatDate, formatMoney } from './format';

describe('formatDate', () => {
  it.each([
    ['a date without a time stays on its day', '2026-03-01', 'DD/MM/YYYY HH:mm', '01/03/2026 00:00'],
    ['a time without an offset is local', '2026-03-01 18:30:00', 'DD/MM HH:mm', '01/03 18:30'],
    ['an offset without its colon', '2026-03-01T18:30:00-0300', 'DD/MM HH:mm', '01/03 18:30'],
    ['an offset elsewhere', '2026-03-01T23:30:00+00:00', 'DD/MM HH:mm', '01/03 20:30'],
    ['the day first', '03/04/2026 18:30', 'D MMMM HH:mm', '3 abril 18:30'],
    ['the day first, written otherwise', '3.4.2026', 'D MMMM', '3 abril'],
    ['universal time', '2026-03-02T01:30:00Z', 'DD/MM HH:mm', '01/03 22:30'],
    ['the names of months are Portuguese', '2026-03-01', 'MMMM', 'março'],
    ['no date', null, 'DD/MM/YYYY', ''],
    ['what is no date', 'em breve', 'DD/MM/YYYY', ''],
    ['a date in words', 'Junho de 2026', 'DD/MM/YYYY', ''],
    ['the empty date of a database', '0000-00-00 00:00:00', 'DD/MM/YYYY', ''],
  ])('%s', (_, value, format, text) => {
    expect(formatDate(value, format)).toBe(text);
  });
});

describe('formatMoney', () => {
  it.each([
    [[1234.5], '1.234,50'],
    [[1234.5, 0], '1.235'],
    [[-1234.567, 2, true], 'R$\u00a0-1.234,57'],
    [[999], '999,00'],
    [[1234567], '1.234.567,00'],
    [[0.125], '0,13'],
    [[1.005], '1,01'],
    [[-0.001], '-0,00'],
    [['1234.5'], '1.234,50'],
    [['muito'], '0,00'],
    [[1e-7], '0,00'],
  ] as [Parameters<typeof formatMoney>, string][])('%j gives %s', (parameters, text) => {
    expect(formatMoney(...parameters)).toBe(text);
  });
});

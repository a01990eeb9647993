import { type Mask, applyMask, change, numberMask } from './masks';

describe('masks', () => {
  const plain = numberMask({ decimals: 3 });
  const english = numberMask({ grouped: true, thousands: ',', decimal: '.', decimals: 2 });
  const whole = numberMask({ grouped: true });

  /** What a field shows once the keys have been pressed one after the other; "<" deletes. */
  const type = (mask: Mask, keys: string) =>
    [...keys].reduce(
      (entry, key) => {
        const text = key === '<' ? entry.shown.slice(0, -1) : entry.shown + key;
        return change(mask, entry, text, text.length);
      },
      { entered: '', shown: '' },
    ).shown;

  it.each<[Mask, string, string]>([
    ['cpf', '123', '123'],
    ['cpf', '1234', '123.4'],
    ['cpf', 'CPF: 123.456.789-09', '123.456.789-09'],
    ['cpf', '123456789091', '123.456.789-09'],
    ['cpf', 'abc', ''],
    ['cpf-cnpj', '12345678909', '123.456.789-09'],
    ['cpf-cnpj', '123.456.789-091', '12.345.678/9091'],
    ['cnpj', '12345678000195', '12.345.678/0001-95'],
    ['0000000000', 'MG-12.345.678.901', '1234567890'],
    ['phone', '11', '(11'],
    ['phone', '1133334444', '(11) 3333-4444'],
    ['phone', '11987654321', '(11) 98765-4321'],
    ['phone', '+55 11 98765-4321', '(11) 98765-4321'],
    ['phone', '+55 (55) 98765-4321', '(55) 98765-4321'],
    ['phone', '5511987654321', '(11) 98765-4321'],
    ['phone', '55987654321', '(55) 98765-4321'],
    ['phone', '559876543219', '(55) 98765-4321'],
    ['phone', '011 3333-4444', '(11) 3333-4444'],
    ['phone', '+1 415 555 2671', '+1 415 555 2671'],
    ['money', '1.234,56', '1.234,56'],
    ['money', '1234.56', '1.234,56'],
    ['money', '1.234', '1.234'],
    ['money', '1.234.567', '1.234.567'],
    ['money', '1,234.56', '1.234,56'],
    ['money', '12,5.', '12,5'],
    ['money', 'R$ -1234567,891', '-1.234.567,89'],
    ['money', '0012.34', '0.012,34'],
    ['money', 'R$ 5,', '5,'],
    ['cents', '12345', '123.45'],
    ['cents', 'R$ 1.234,56', '1234.56'],
    [plain, '-1234,5678', '1234,567'],
    [whole, '1234.56', '1.234'],
    [english, '1234,56', '1,234.56'],
    [english, '1,234,567.891', '1,234,567.89'],
  ])('%s takes "%s" as "%s", typed or at once, and leaves that as it is', (mask, text, shown) => {
    expect(applyMask(mask, text)).toBe(shown);
    expect(type(mask, text)).toBe(shown);
    expect(applyMask(mask, shown)).toBe(shown);
  });

  it.each<[Mask, string, string]>([
    ['money', '1.', '1,'],
    ['money', '1.23', '1,23'],
    ['money', '1.234<', '123'],
    ['cents', '123<', '0.12'],
    ['cents', '1<', '0.00'],
    ['money', '1234<', '123'],
    ['money', '1.23<44', '1.244'],
    ['money', '1,234', '1,23'],
    ['money', '1,234<5', '1,25'],
    ['cpf', '1234567890999<<1', '123.456.789-1'],
    ['phone', '+55 1<<21', '(21'],
  ])('%s shows "%s" typed key by key as "%s"', (mask, keys, shown) => {
    expect(type(mask, keys)).toBe(shown);
  });

  it('reads a point in the middle as the start of the decimals', () => {
    expect(change('money', { entered: '1250', shown: '1.250' }, '1.2.50', 4)).toEqual({
      entered: '12.50',
      shown: '12,50',
      caret: 3,
    });
  });
});

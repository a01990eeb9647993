import { type Mask, applyMask, numberMask } from './masks';

describe('masks', () => {
  const plain = numberMask({ decimals: 3 });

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
    ['phone', '5511987654321', '(11) 98765-4321'],
    ['phone', '55987654321', '(55) 98765-4321'],
    ['money', '-1234567,891', '-1.234.567,89'],
    ['money', '0012.34', '001.234'],
    ['money', 'R$ 5,', '5,'],
    ['money', '1.234.', '1.234,'],
    [plain, '-1234,5678', '1234,567'],
  ])('%s lays out "%s" as "%s" and leaves that as it is', (mask, typed, shown) => {
    expect(applyMask(mask, typed)).toBe(shown);
    expect(applyMask(mask, shown)).toBe(shown);
  });
});

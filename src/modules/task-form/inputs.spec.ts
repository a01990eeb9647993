import { applyMask } from '@/components/mask/masks';
import { inputs } from './inputs';
import type { CustomFormProps } from './records';

describe('typed fields', () => {
  it.each<[type: string, props: CustomFormProps, typed: string, shown: string, value: unknown]>([
    ['NumberField', { decimalScale: 2 }, '12,50', '12,50', '12.50'],
    ['NumberField', { decimalScale: 4 }, '1,2345', '1,2345', '1.2345'],
    ['NumberField', {}, '1250,5', '1.250', '1250'],
    ['NumberField', { decimalScale: 2, decimalSeparator: '.' }, '1234.56', '1,234.56', '1234.56'],
    ['NumberField', { decimalScale: 2, thousandSeparator: ',' }, '1234.56', '1,234.56', '1234.56'],
    [
      'NumberField',
      { decimalScale: 2, thousandSeparator: '.', decimalSeparator: '.' },
      '1234.56',
      '1,234.56',
      '1234.56',
    ],
    ['NumberField', { allowNegative: true, thousandSeparator: ' ' }, '-1234567', '-1 234 567', '-1234567'],
    ['CurrencyField', {}, '-1234,567', '-1.234,56', '-1234.56'],
    ['CurrencyField', {}, '5,', '5,', '5'],
    ['CurrencyField', {}, '-,05', '-,05', '-0.05'],
    ['QuantityHoursField', {}, '1h2', '12', '12'],
    ['TelephoneField', {}, '1133334444', '(11) 3333-4444', '(11) 3333-4444'],
    ['TelephoneField', {}, '', '', undefined],
    ['DocumentField', { type: 'BOTH' }, '12345678000195', '12.345.678/0001-95', '12.345.678/0001-95'],
    ['DocumentField', { type: 'RG' }, 'MG-12.345', 'MG-12.345', 'MG-12.345'],
    ['ShortTextField', {}, '', '', ''],
  ])('%s %j: "%s" is shown as "%s" and means %j', (type, props, typed, shown, value) => {
    const { mask, toValue = String } = inputs[type]!(props);
    expect(mask ? applyMask(mask, typed) : typed).toBe(shown);
    expect(toValue(shown)).toBe(value);
  });

  it.each<[stored: string, props: CustomFormProps, shown: string]>([
    ['1234.5', {}, '1.234,5'],
    ['1.2345', { decimalScale: 4 }, '1,2345'],
    ['-1234.5', { decimalSeparator: '.' }, '-1,234.5'],
    ['0', {}, '0'],
    ['01310100', {}, '01310100'],
    ['123456789012345678.25', {}, '123.456.789.012.345.678,25'],
    ['', {}, ''],
  ])('the number %s of a field with %j is shown as %s', (stored, props, shown) => {
    expect(inputs['NumberField']!(props).toText!(stored)).toBe(shown);
  });
});

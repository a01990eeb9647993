import { type Mask, numberMask } from '@/components/mask/masks';
import type { CustomFormProps } from './records';

/** How a text is typed into a field, where it differs from a plain text. */
export interface Input {
  type?: string;
  /** Where the mask does not ask for one. */
  keyboard?: 'decimal' | 'numeric';
  mask?: Mask;
  placeholder?: string;
  /** What the user sees of the value, and the value of what the user has typed. */
  toText?: (value: string) => string;
  toValue?: (text: string) => unknown;
}

const typed = ({ type }: CustomFormProps): Input => ({ type });

export const inputs: Record<string, (props: CustomFormProps) => Input> = {
  ShortTextField: typed,
  TextField: typed,
  EmailField: typed,
  LongTextField: () => ({}),
  PasswordField: () => ({ type: 'password' }),
  TelephoneField: () => ({ mask: 'phone', toValue }),
  DocumentField: ({ type }) => ({ keyboard: 'numeric', toValue, ...documents[type ?? ''] }),
  QuantityHoursField: () => ({ keyboard: 'numeric', mask: text => text.replace(/\D/g, '') }),
  CurrencyField: () => numberInput({ decimalScale: 2, allowNegative: true }),
  NumberField: numberInput,
};

const documents: Record<string, Input> = {
  CPF: { mask: 'cpf', placeholder: '000.000.000-00' },
  CNPJ: { mask: 'cnpj', placeholder: '00.000.000/0000-00' },
  BOTH: { mask: 'cpf-cnpj', placeholder: '000.000.000-00 | 00.000.000/0000-00' },
  RG: { placeholder: '000000' },
};

/** An emptied field has no value, not even an empty text. */
function toValue(text: string) {
  return text || undefined;
}

/** The platform writes numbers with a decimal point, the user as the field has it. */
function numberInput({ decimalSeparator, thousandSeparator, decimalScale, allowNegative }: CustomFormProps): Input {
  const decimal = decimalSeparator || (thousandSeparator === ',' ? '.' : ',');
  const other = decimal === ',' ? '.' : ',';
  const thousands = thousandSeparator === decimal ? other : (thousandSeparator ?? other);

  const decimals = Number(decimalScale) || 0;
  return {
    keyboard: 'decimal',
    mask: numberMask({ grouped: !!thousands, thousands, decimal, decimals, negative: allowNegative }),
    toText(value) {
      // With a zero before it, it is a code.
      if (!value || Number.isNaN(Number(value)) || /^0\d+$/.test(value)) return value;
      // The text itself: a number holds no more than 15 digits.
      const format = new Intl.NumberFormat('pt-BR', { maximumFractionDigits: Math.max(3, decimals) });
      const text = format.format(value as `${number}`);
      return text.replace(/[.,]/g, sign => (sign === ',' ? decimal : thousands));
    },
    toValue: text =>
      text
        .replaceAll(thousands, '')
        .replace(decimal, '.')
        .replace(/\D$/, '')
        .replace(/(?<!\d)\./, '0.'),
  };
}

import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';
import type { Field } from '@/components/fields/fields.component';
import { numberMask } from '@/components/mask/masks';
import type { MessageBox } from '@/modules/message/message-menu.provider';

/** The types of message that ask for something of their own. */
const ADMINISTRATIVE = 1;
const CLASSIFIED = 3;
const RECOMMENDATION = 4;

/** Which of these fields a type of message has. */
export const askedBy = (type?: number | null) => ({
  id_message_administrative_category: isSameId(type, ADMINISTRATIVE),
  price: isSameId(type, CLASSIFIED),
  action: isSameId(type, CLASSIFIED),
  situation: isSameId(type, CLASSIFIED),
  category_complement: isSameId(type, RECOMMENDATION),
});

/** An amount of money. What is typed after the 0 that stands there at first takes its place. */
const amount = numberMask({ grouped: true, decimals: 2 });
const price = Object.assign((text: string) => amount(text.replace(/^0+(?=\d)/, '')), {
  thousands: '.',
  keyboard: 'decimal' as const,
});

/** The ordinary ones among them. */
export function typeFields(boxes: MessageBox[]): Field<Omit<ReturnType<typeof askedBy>, 'category_complement'>>[] {
  const texts = 'modules.message.form';
  const issues = boxes.findLast(({ code }) => code === 'administrative_issues');
  const categories = issues?.administrative_categories ?? [];
  const actions = ['sell', 'buy', 'rent'] as const;
  const situations = ['new', 'used'] as const;
  return [
    {
      name: 'id_message_administrative_category',
      label: t(`${texts}.fields.administrative_type`),
      options: categories.map(({ id_message_administrative_category: code, name: label }) => ({ code, label })),
    },
    { name: 'price', label: t(`${texts}.fields.price`), mask: price },
    {
      name: 'action',
      label: t(`${texts}.fields.action`),
      options: actions.map(code => ({ code, label: t(`${texts}.actions.${code}`) })),
    },
    {
      name: 'situation',
      label: t(`${texts}.fields.situation`),
      options: situations.map(code => ({ code, label: t(`${texts}.situations.${code}`) })),
    },
  ];
}

import { formatDate, formatMonth, joinTexts } from '@/app/format';
import { findText, t } from '@/app/texts';
import type { ListConfig } from '@/components/list/list-config';
import type { Billing } from './records';

/** When the slip is due, or the month that it pays, and its series: "10/03/2021 - A". */
export function titleOf({ due_date, month_reference, year_reference, billing_serie }: Billing): string {
  return joinTexts([formatDate(due_date) || formatMonth(month_reference, year_reference), billing_serie]);
}

const canBePaid = ({ situation }: Billing) => situation !== 'paid' && situation !== 'canceled';

const colors: Partial<Record<Billing['situation'], string>> = { overdue: 'badge-orange', paid: 'badge-green' };

const colorOf = ({ situation }: Billing) => colors[situation] ?? 'badge-blue';

/** What there is to pay now. */
export const slipRows: ListConfig<Billing> = {
  dividedBy: 'full_unit_name',
  dividedByLabel: 'full_unit_name',
  item: {
    title: titleOf,
    textWrap: true,
    iconLeft: 'cloud-download',
    badgeSubtitleClass: colorOf,
    badgeSubtitle: ({ situation }) => findText(`modules.billing.situation.${situation}`),
    iconExtra: ({ situation, is_agreement }) => situation === 'opened' && !is_agreement && 'mail',
    iconExtraLabel: () => t('modules.billing.sendMail.title'),
    iconRight: slip => canBePaid(slip) && slip.digitable_line && 'barcode',
    iconRightLabel: () => t('common.copy'),
    iconRightCaption: true,
  },
};

export const historyRows: ListConfig<Billing> = {
  item: {
    title: titleOf,
    textWrap: true,
    iconLeft: 'barcode',
    badgeSubtitleClass: colorOf,
    badgeSubtitle: ({ situation }) =>
      findText(`modules.billing.situation.${situation === 'opened' ? 'waiting' : situation}`),
  },
};

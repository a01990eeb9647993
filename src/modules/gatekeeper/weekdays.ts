import { t } from '@/app/texts';
import type { VisitPrevision } from './records';

const names = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'] as const;

/** The days of the week as the platform counts them: Sunday is 1. */
export const weekdays = () => names.map((name, i) => ({ number: i + 1, label: t(`common.days_of_the_week.${name}`) }));

/** The days of the week on which a visit takes place. None when it may be any day. */
export function visitDays({ recurrence }: Pick<VisitPrevision, 'recurrence'>): number[] {
  return (recurrence ?? []).map(day => Number(Object.keys(day)[0])).filter(day => day >= 1 && day <= 7);
}

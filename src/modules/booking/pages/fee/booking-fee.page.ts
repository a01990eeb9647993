import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { joinTexts } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Section } from '@/components/section/section.component';
import { type BookingResource, type ReservationFee, feeText } from '@/modules/booking/records';

/** What a booking costs, as the platform has worked it out. */
@Component({
  selector: 'booking-fee-page',
  imports: [Details, Empty, Header, IonContent, Section, TextPipe],
  template: `
    <q-header [title]="'modules.booking.fee.title' | t" />
    <ion-content>
      @for (fee of fees(); track $index) {
        <q-section icon="calendar" [title]="fee.periods">
          <q-details [rows]="fee.rows" />
        </q-section>
      } @empty {
        <q-empty icon="cash" [text]="'common.empty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BookingFeePage {
  readonly fee_information = input.required<BookingResource['fee_information']>();

  protected readonly fees = computed(() =>
    Object.values(this.fee_information() ?? {})
      .filter(fee => !!fee)
      .map(describe),
  );
}

function describe({ resourceFee, feeComposition, amount }: ReservationFee) {
  const first = resourceFee?.[0];
  const hours = first?.start_time && first.end_time && `${first.start_time} - ${first.end_time}h`;
  const parts = (feeComposition ?? []).map(({ name, type, value, percentual_value }) => {
    const kind = type ? ` (${type})` : '';
    const texts = [
      Number(value) > 0 && `${feeText(value)}${kind}`,
      Number(percentual_value) > 0 && `${percentual_value}%${kind}`,
    ];
    return { label: name, value: texts.filter(Boolean).join('\u00a0+ ') || '-' };
  });
  return {
    periods: joinTexts(
      (resourceFee ?? []).map(({ incidence }) => joinTexts([incidence, hours], ': ')),
      ', ',
    ),
    rows: [
      ...parts,
      {
        label: t('modules.booking.fee.billing_form'),
        value: joinTexts([first?.billing_form, first?.quantity_days, first?.act_fee], ' '),
      },
      { label: t('modules.booking.fee.total'), value: feeText(amount) },
    ],
  };
}

import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import type { BookingResource } from './records';

/** How large a common area is, until when it can be booked, and what it costs. */
@Component({
  selector: 'booking-facts',
  imports: [IonButton, TextPipe],
  template: `
    <dl>
      @for (fact of facts(); track fact.label) {
        <div>
          <dt>{{ fact.label }}</dt>
          <dd>{{ fact.value }}</dd>
        </div>
      }
      @if (bookingResource().fee_information) {
        <div>
          @if (inCard()) {
            <dt>{{ 'modules.booking.components.booking-resource-item.booking_price' | t }}</dt>
          }
          <dd>
            <ion-button fill="outline" size="small" (click)="openFees()">{{
              'modules.booking.view.fee' | t
            }}</ion-button>
          </dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      margin: 0 0 12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Facts {
  readonly bookingResource = input.required<BookingResource>();
  /** A card says in full what the numbers mean. */
  readonly inCard = input(false, { transform: booleanAttribute });

  protected readonly facts = computed(() => {
    const before = this.inCard() ? ` ${t('modules.booking.components.booking-resource-item.before_event')}` : '';
    const max = this.inCard()
      ? t('modules.booking.components.booking-resource-item.max')
      : `(${t('modules.booking.view.max')})`;
    const { area, capacity, cancel_limit, limit_cancel_measure, schedule_limit } = this.bookingResource();
    return [
      {
        label: t('modules.booking.view.area'),
        value: area && `${area}${t('modules.booking.view.unit_of_measurement_m2')}`,
      },
      {
        label: t('modules.booking.view.capacity'),
        value: capacity && `${capacity} ${max}`,
      },
      {
        label: t('modules.booking.view.cancel'),
        value:
          cancel_limit &&
          (limit_cancel_measure === 'dia'
            ? t('modules.booking.view.cancel_days', { days: cancel_limit })
            : `${cancel_limit}h`) + before,
      },
      { label: t('modules.booking.view.schedule_limit'), value: schedule_limit && `${schedule_limit}h${before}` },
      // Of some the platform sends the text "0".
    ].filter(({ value }) => parseFloat(String(value)) > 0);
  });

  private readonly nav = inject(Nav);

  protected openFees() {
    this.nav.modal('booking-fee', { fee_information: this.bookingResource().fee_information });
  }
}

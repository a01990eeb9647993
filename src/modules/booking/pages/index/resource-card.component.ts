import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TextPipe } from '@/app/texts';
import { Facts } from '@/modules/booking/facts.component';
import { Photos } from '@/modules/booking/photos.component';
import type { BookingResource } from '@/modules/booking/records';

/** A common area, in pictures or else in figures. */
@Component({
  selector: 'q-booking-resource-item',
  imports: [Facts, IonButton, IonCard, IonCardContent, IonIcon, Photos, TextPipe],
  template: `
    <ion-card>
      @if (photos().length) {
        <booking-photos [photos]="photos()" />
      }
      <ion-card-content>
        <h2>
          <button type="button" (click)="newBooking.emit(bookingResource())">{{ bookingResource().name }}</button>
          @if (!bookingResource().active) {
            <span>{{ 'modules.booking.components.booking-resource-item.is_inactive' | t }}</span>
          }
        </h2>
        @if (!photos().length) {
          <booking-facts inCard [bookingResource]="bookingResource()" />
        }
        <ion-button
          expand="block"
          [fill]="bookingResource().active ? 'solid' : 'outline'"
          (click)="newBooking.emit(bookingResource())"
        >
          <ion-icon slot="start" name="calendar" aria-hidden="true" />
          @if (bookingResource().active) {
            {{ 'modules.booking.components.booking-resource-item.book' | t }}
          } @else {
            {{ 'modules.booking.components.booking-resource-item.see_bookings' | t }}
          }
        </ion-button>
      </ion-card-content>
    </ion-card>
  `,
  styles: `
    h2 {
      display: flex;
      justify-content: space-between;
      gap: 8px;
      margin: 0 0 12px;
      font-size: 1.1rem;
      font-weight: 650;
    }
    button {
      padding: 0;
      color: inherit;
      font: inherit;
      text-align: start;
      background: none;
    }
    span {
      color: var(--color-danger);
      font-size: 0.85rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResourceCard {
  readonly bookingResource = input.required<BookingResource>();
  readonly newBooking = output<BookingResource>();

  protected readonly photos = computed(() => this.bookingResource().files ?? []);
}

import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { joinTexts } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { type Booking, approvalOf, isApproved } from '@/modules/booking/records';

/** A booking of the user's, and what can be done about it until its time has come. */
@Component({
  selector: 'q-booking-item',
  imports: [IonButton, IonCard, IonCardContent, IonIcon, TextPipe],
  template: `
    <ion-card [class.overdue]="booking().overdue">
      <ion-card-content>
        <header>
          <h2>{{ booking().description }}</h2>
          @if (!booking().overdue) {
            <ion-button
              fill="clear"
              color="danger"
              [attr.aria-label]="'modules.booking.index.cancelBooking.title' | t"
              (click)="remove.emit(booking())"
            >
              <ion-icon slot="icon-only" name="trash" aria-hidden="true" />
            </ion-button>
          }
        </header>
        <dl>
          @for (row of rows(); track row.label) {
            <div>
              <dt>{{ row.label }}</dt>
              <dd>{{ row.value || '-' }}</dd>
            </div>
          }
        </dl>
        <footer>
          @if (state(); as state) {
            @if (canModerate()) {
              <ion-button fill="clear" size="small" (click)="moderation.emit(booking())">{{ state }}</ion-button>
            } @else {
              <strong [class.approved]="approved()">{{ state }}</strong>
            }
          }
          @if (!booking().overdue && booking().allowGuestList) {
            <ion-button fill="clear" size="small" (click)="addGuests.emit(booking())">
              <ion-icon slot="start" name="people" aria-hidden="true" />
              {{ 'modules.booking.components.booking-item.add_guests' | t }}
            </ion-button>
          }
        </footer>
      </ion-card-content>
    </ion-card>
  `,
  styles: `
    header {
      display: flex;
      align-items: start;
      justify-content: space-between;
      margin: -10px -12px 4px 0;
    }
    h2 {
      margin: 12px 0 0;
      font-size: 1.1rem;
      font-weight: 650;
    }
    dd {
      white-space: pre-line;
    }
    footer {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      min-height: 48px;
      margin: 8px -8px -8px;
    }
    strong {
      padding: 0 8px;
    }
    .approved {
      color: var(--success-ink);
    }
    .overdue {
      opacity: 0.65;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BookingCard {
  readonly booking = input.required<Booking>();
  /** The user decides which bookings are approved. */
  readonly isManager = input(false, { transform: Boolean });
  readonly addGuests = output<Booking>();
  readonly remove = output<Booking>();
  readonly moderation = output<Booking>();

  protected readonly approved = computed(() => isApproved(this.booking()));
  protected readonly canModerate = computed(() => this.isManager() && !this.approved());
  protected readonly state = computed(() => {
    const approval = approvalOf(this.booking());
    return (
      approval && t(`modules.booking.components.booking-item.${approval === 'approved' ? 'confirmed' : 'moderation'}`)
    );
  });
  protected readonly rows = computed(() => {
    const { resource, formated_date, formated_hour, owner } = this.booking();
    return [
      { label: t('modules.booking.components.booking-item.resource'), value: resource?.name },
      {
        label: t('modules.booking.components.booking-item.datetime'),
        value: joinTexts([formated_date, formated_hour], '\n'),
      },
      { label: t('modules.booking.components.booking-item.owner'), value: owner },
    ];
  });
}

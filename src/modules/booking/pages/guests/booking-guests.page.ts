import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { type Observable, tap } from 'rxjs';
import { clock } from '@/app/clock';
import { isNative } from '@/app/device';
import { toDate, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { BookingProvider } from '@/modules/booking/booking.provider';
import { pickContact } from '@/modules/booking/contacts';
import { type Booking, type Guest, type GuestList, isSameGuest, isSamePerson } from '@/modules/booking/records';
import { periodOf } from '@/modules/booking/slots';
import { PageProvider } from '@/providers/page.provider';

/** Who comes to what the user has booked, which it hands back. A list of another booking is copied for this one. */
@Component({
  selector: 'booking-guests-page',
  imports: [Fab, Header, IonBadge, IonContent, List, Pending, TextPipe],
  template: `
    <q-header [title]="title()" [result]="list.value()" />
    <ion-content>
      @if (guests().length) {
        <h2>
          {{ 'modules.booking.guests.guests' | t }}
          @if (booking().resource?.capacity; as capacity) {
            <ion-badge>{{ people() }} / {{ capacity }}</ion-badge>
          }
        </h2>
        <q-list
          [data]="guests()"
          [config]="config"
          [tappable]="isChangeable"
          (itemsAction)="openGuestActions($event.row)"
        />
      } @else {
        <q-pending [of]="list" emptyIcon="people" [empty]="'modules.booking.guests.empty' | t" />
      }
      @if (canChange() && (guests().length || (!list.isLoading() && !list.error()))) {
        <q-fab [label]="'modules.booking.guests.add_guest' | t" (click)="openAddActions()" />
      }
    </ion-content>
  `,
  styles: `
    h2 {
      display: flex;
      justify-content: space-between;
      margin: 20px 16px 4px;
      font-size: 1.05rem;
      font-weight: 650;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BookingGuestsPage {
  readonly booking = input.required<Booking>();
  readonly guestList = input<GuestList>();
  readonly nav = inject<Nav<GuestList>>(Nav);

  protected readonly title = computed(() => joinTexts([this.booking().description, this.booking().resource?.name]));
  /** The list that the platform holds. Opened with one of another booking, the page first saves its guests as new ones. */
  protected readonly list = load((): Observable<GuestList | null> => {
    const { id_booking } = this.booking();
    const given = this.guestList();
    if (this.isCopied || !given || isSameId(given.id_booking, id_booking))
      return this.bookingProvider.getGuests(id_booking);
    const copies = (given.guests ?? []).map(asNew);
    // They may be there already, should the answer to an earlier try have been lost.
    return this.bookingProvider
      .changeGuests(id_booking, guests => [
        ...guests,
        ...copies.filter(copy => !guests.some(guest => isSamePerson(guest, copy))),
      ])
      .pipe(tap(() => (this.isCopied = true)));
  });
  protected readonly guests = computed(() => this.list.value()?.guests ?? []);
  protected readonly people = computed(() =>
    this.guests().reduce((sum, guest) => sum + Number(guest.number_companions || 0) + 1, 0),
  );
  protected readonly canChange = computed(() => {
    const now = dayjs(this.now());
    const booking = this.booking();
    return [periodOf(booking).end, timeIn(booking.guest_list_deadline)].every(date => !date?.isBefore(now));
  });
  /** Who has come already stays as they are. */
  protected readonly isChangeable = ({ entry }: Guest) => !entry && this.canChange();
  protected readonly config: ListConfig<Guest> = {
    item: {
      title: guest => joinTexts([`#${this.guests().indexOf(guest) + 1}`, guest.name], ' '),
      subtitle: ({ number_companions }) =>
        `${t('modules.booking.guests.fields.number_companions')}: ${number_companions || 0}`,
      iconLeft: 'person',
      iconRight: guest => (this.isChangeable(guest) ? 'more' : ''),
      textWrap: true,
    },
  };

  private isCopied = false;
  private readonly now = clock(10_000);
  private readonly pageProvider = inject(PageProvider);
  private readonly bookingProvider = inject(BookingProvider);

  protected async openAddActions() {
    if (!isNative) return this.openGuest();
    await this.pageProvider.showActions(t('modules.booking.guests.add_guest'), [
      { text: t('modules.booking.guests.add_from_contacts'), icon: 'people', run: () => this.addContact() },
      { text: t('modules.booking.guests.add_manually'), icon: 'create', run: () => this.openGuest() },
      { text: t('common.cancel'), role: 'cancel' },
    ]);
  }

  protected async openGuestActions(guest: Guest) {
    await this.pageProvider.showActions(guest.name, [
      { text: t('modules.booking.guests.edit_guest'), icon: 'create', run: () => this.openGuest(guest) },
      {
        text: t('modules.booking.guests.remove_guest'),
        icon: 'trash',
        role: 'destructive',
        run: () => this.removeGuest(guest),
      },
      { text: t('common.cancel'), role: 'cancel' },
    ]);
  }

  private async addContact() {
    try {
      const contact = await pickContact();
      if (!contact) return;
      await this.openGuest({
        name: contact.name,
        number_companions: 0,
        phones: contact.phones.map(number => ({ number })),
        emails: contact.emails.map(address => ({ address })),
      });
    } catch (error) {
      await this.pageProvider.showError(error);
    }
  }

  private async openGuest(guest?: Guest) {
    await this.follow(await this.nav.modal('booking-guest', { booking: this.booking(), guest }).closed);
  }

  private async removeGuest(guest: Guest) {
    const others = (guests: Guest[]) => guests.filter(other => !isSameGuest(other, guest));
    await this.follow(
      await this.pageProvider.waitFor(this.bookingProvider.changeGuests(this.booking().id_booking, others)),
    );
  }

  /** Shows the list as it has been saved. The platform may have done that also where its answer got lost. */
  private follow(saved?: GuestList) {
    return this.list.refresh(saved && (() => saved));
  }
}

function asNew({ name, number_companions, phones, emails, has_access_key }: Guest): Guest {
  return { name, number_companions, phones, emails, has_access_key };
}

/** The time that a text names, as "Até 16/03/2020 às 18h00" does, or that it is. A day named without one counts whole. */
function timeIn(text?: string | null) {
  const [, day, hours, minutes = '00'] = /(\d\d\/\d\d\/\d{4})(?:\D+(\d\d?)[h:](\d\d)?)?/.exec(text ?? '') ?? [];
  return toDate(day ? `${day} ${hours ? `${hours}:${minutes}` : '23:59'}` : text);
}

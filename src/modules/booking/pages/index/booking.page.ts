import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { firstValueFrom } from 'rxjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Segment } from '@/components/segment/segment.component';
import { BookingProvider } from '@/modules/booking/booking.provider';
import { type Booking, type BookingResource, type GuestList, isApproved } from '@/modules/booking/records';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { BookingCard } from './booking-card.component';
import { ResourceCard } from './resource-card.component';

/** What can be booked, and what the user has booked. */
@Component({
  selector: 'booking-index-page',
  imports: [BookingCard, Header, InfiniteScroll, IonContent, IonToolbar, Refresher, ResourceCard, Segment, TextPipe],
  templateUrl: './booking.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BookingIndexPage {
  protected readonly segments = (['booking-resources', 'my-bookings'] as const).map(value => ({
    value,
    label: t(`modules.booking.index.segments.${value}`),
  }));
  protected readonly segment = signal<'booking-resources' | 'my-bookings'>('booking-resources');
  protected readonly resources = signal<BookingResource[]>([]);
  protected readonly bookings = signal<Booking[]>([]);

  protected readonly session = inject(SessionProvider);
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly bookingProvider = inject(BookingProvider);
  private readonly nav = inject(Nav);

  protected createBooking(bookingResource: BookingResource) {
    this.nav.modal('booking-view', { bookingResource, portal: this.session.portal() });
  }

  protected async moderate(booking: Booking) {
    if (isApproved(booking)) return;
    const decide = async (approve: boolean) => {
      const isDone = await this.bookingProvider.moderate(booking, approve);
      await this.follow(isDone, booking, approve ? { ...booking, authorized: true } : undefined);
    };
    await this.pageProvider.showChoice(
      t('modules.booking.index.aprooveBooking.title'),
      t('modules.booking.index.aprooveBooking.message'),
      [
        { text: t('common.cancel'), run: () => undefined },
        { text: t('common.refuse'), danger: true, run: () => decide(false) },
        { text: t('common.confirm'), run: () => decide(true) },
      ],
    );
  }

  protected async cancel(booking: Booking) {
    const title = t('modules.booking.index.cancelBooking.title');
    const isGone = await this.bookingProvider.cancel(booking, title, t('modules.booking.view.success.cancel_success'));
    await this.follow(isGone, booking);
  }

  /** Shows what has become of a booking. The platform may have changed it although its answer got lost. */
  private async follow(isDone: boolean | undefined, booking: Booking, now?: Booking) {
    if (isDone) await this.nav.reload(booking, now);
    else if (isDone === false) await this.nav.reload();
  }

  /** A first list of guests may begin as a copy of one for another booking. */
  protected async addGuests(booking: Booking) {
    const lists = booking.guest_list ? Promise.resolve([]) : this.getOtherLists();
    if (!(await this.bookingProvider.canNameGuests(booking, lists))) return;
    const others = await lists;
    const open = async (guestList?: GuestList) => {
      const guest_list = await this.nav.modal('booking-guests', { booking, guestList }).closed;
      if (guest_list?.guests?.length) await this.nav.reload(booking, { ...booking, guest_list });
      else await this.nav.reload();
    };
    if (!others.length) return open(booking.guest_list ?? undefined);
    await this.pageProvider.showChoice(
      t('modules.booking.index.guestsAlert.title'),
      t('modules.booking.index.guestsAlert.message'),
      [
        { text: t('common.yes'), run: () => this.chooseList(others, open) },
        { text: t('modules.booking.index.guestsAlert.no'), run: () => open() },
      ],
    );
  }

  private chooseList(lists: GuestList[], open: (list: GuestList) => unknown) {
    return this.pageProvider.showActions(t('modules.booking.index.guestsChooseAlert.title'), [
      ...lists.map(list => ({ text: `${list.name ?? ''} (${list.guests?.length ?? 0})`, run: () => open(list) })),
      { text: t('common.cancel'), role: 'cancel' },
    ]);
  }

  /** Without them the user starts a new list. */
  private async getOtherLists(): Promise<GuestList[]> {
    const lists = this.api.get<GuestList[] | null>('booking/myGuestList', { id_portal: this.session.idPortal() });
    try {
      return ((await firstValueFrom(lists)) ?? []).filter(({ id_guest_list }) => id_guest_list);
    } catch (error) {
      console.warn(error);
      return [];
    }
  }
}

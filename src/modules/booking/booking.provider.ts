import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom, map, switchMap } from 'rxjs';
import { t } from '@/app/texts';
import { decide } from '@/modules/message/decide';
import { ApiProvider, path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { PageProvider, getErrorCode } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Booking, BookingResource, Guest, GuestList } from './records';

/** What users do with bookings, wherever these are shown. */
@Injectable({ providedIn: 'root' })
export class BookingProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);

  /** Asks first. Gives whether the platform has cancelled the booking, or nothing when the user thinks better of it. */
  async cancel({ id_booking }: Booking, title: string, news: string): Promise<boolean | undefined> {
    const message = t('modules.booking.index.cancelBooking.message');
    if (!(await this.pageProvider.confirm({ title, message, danger: true }))) return undefined;
    return this.pageProvider.delete(path`booking/${id_booking}/cancel?id_portal=${this.session.idPortal()!}`, () => {
      // Else the stored list of the user's bookings would show it again for a moment.
      void this.api.clearCacheGroup('booking/mybookings');
      void this.pageProvider.showToast(news);
    });
  }

  /** Gives whether the platform has taken the decision, or nothing when the user gives no reason. */
  moderate({ id_booking }: Booking, approve: boolean): Promise<boolean | undefined> {
    return decide(this.pageProvider, path`booking/${id_booking}/moderate/${String(approve)}`, approve, true);
  }

  /**
   * Whether the guests of a booking can still be named. When not, the user hears why. The app shows that it is busy until
   * this is known and what loads `beside` it has come.
   */
  async canNameGuests({ id_booking }: Booking, beside?: Promise<unknown>): Promise<boolean> {
    const loading = this.pageProvider.waiting();
    try {
      const deadline = path`booking/${id_booking}/verifyDeadline`;
      const request = this.api.get(deadline, { id_portal: this.session.idPortal() });
      await Promise.all([firstValueFrom(request, { defaultValue: null }), beside]);
      return true;
    } catch (error) {
      await loading.close();
      const isExpired = ![0, 401].includes(getErrorCode(error)!);
      const title = t('modules.booking.guests.verify_dead_line.error');
      const text = t('modules.booking.guests.verify_dead_line.message');
      await this.pageProvider.showError(error, isExpired ? { title, text } : {});
      return false;
    } finally {
      await loading.close();
    }
  }

  getGuests(id_booking: number): Observable<GuestList | null> {
    return this.api.get(path`booking/${id_booking}/guestlist`, { id_portal: this.session.idPortal() });
  }

  /** A booking's guests are saved as a whole: the change begins with those that the platform has by now. */
  changeGuests(id_booking: number, change: (guests: Guest[]) => Guest[]): Observable<GuestList> {
    return this.getGuests(id_booking).pipe(
      switchMap(list => {
        const guests = change(list?.guests ?? []);
        const address = path`booking/${id_booking}/saveGuestList?id_portal=${this.session.idPortal()!}`;
        const saved = this.api.post<GuestList | null>(address, { id_booking, guests });
        return saved.pipe(map(answer => ({ id_booking, guests, ...answer })));
      }),
    );
  }

  openRules({ id_resource, id_portal }: BookingResource): Promise<void> {
    return this.filesProvider.openFile(path`booking/${id_resource}/rules?id_portal=${id_portal}`);
  }
}

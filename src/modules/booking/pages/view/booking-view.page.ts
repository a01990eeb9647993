import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonIcon } from '@ionic/angular/ion-icon';
import dayjs from 'dayjs';
import { firstValueFrom, of } from 'rxjs';
import { clock } from '@/app/clock';
import { formatDate, joinTexts, toDate } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Portal } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { DatetimeLabels } from '@/components/item-date/datetime-labels.directive';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { BookingProvider } from '@/modules/booking/booking.provider';
import { Facts } from '@/modules/booking/facts.component';
import { type Booking, type BookingResource, hasRules, isApproved } from '@/modules/booking/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { type Action, PageProvider } from '@/providers/page.provider';
import { ShownMonth } from './shown-month.directive';

/** The calendar of a common area: which days have bookings, whose they are, and a way to make one. */
@Component({
  selector: 'booking-view-page',
  imports: [
    DatetimeLabels,
    Facts,
    Header,
    IonButton,
    IonButtons,
    IonContent,
    IonDatetime,
    IonIcon,
    List,
    Pending,
    ShownMonth,
    TextPipe,
  ],
  templateUrl: './booking-view.page.html',
  styleUrl: './booking-view.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BookingViewPage {
  readonly bookingResource = input.required<BookingResource>();
  readonly portal = input.required<Portal>();

  protected readonly title = computed(() => {
    const { name, active } = this.bookingResource();
    return joinTexts([name, !active && `(${t('modules.booking.components.booking-resource-item.is_inactive')})`], ' ');
  });
  /** The chosen day: none after a change of month. */
  protected readonly day = signal<string | undefined>(dayjs().format('YYYY-MM-DD'));
  protected readonly firstDay = dayjs().subtract(10, 'year').startOf('year').format('YYYY-MM-DD');
  protected readonly lastDay = dayjs().add(10, 'year').endOf('year').format('YYYY-MM-DD');
  /** The last chosen day. The calendar goes on showing it, without its mark. */
  private readonly lastChosen = signal(this.day()!);
  private readonly calendar = viewChild.required<unknown, ElementRef<HTMLElement>>('calendar', { read: ElementRef });

  /** The days with bookings, by month. */
  private readonly busyDays = signal<Record<string, Set<string>>>({});
  /** The months that the platform has been asked for. */
  private months = new Set<string>();
  /** The month that the user looks at. */
  private month = '';
  private readonly now = clock(60_000);
  private readonly today = computed(() => formatDate(this.now(), 'YYYY-MM-DD'));
  /** Marks the busy days, and writes those that have passed in a paler colour. */
  protected readonly marks = computed(() => {
    const busyDays = this.busyDays();
    const today = this.today();
    return (date: string) => {
      const day = date.slice(0, 10);
      const isBusy = busyDays[day.slice(0, 7)]?.has(day);
      // Without '' the calendar would leave the day's place the mark that it had in another month.
      if (day < today) return { textColor: 'var(--ink-soft)', backgroundColor: isBusy ? PALE : '' };
      return isBusy ? { textColor: 'var(--on-secondary)', backgroundColor: 'var(--color-secondary)' } : undefined;
    };
  });

  protected readonly lastMark = computed(() => this.marks()(this.lastChosen()));

  protected readonly bookings = load(date => {
    const busyDays = this.busyDays()[date.slice(0, 7)];
    if (busyDays?.size && !busyDays.has(date)) return of(null);
    return this.api.get<Booking[] | null>(path`booking/${this.bookingResource().id_resource}`, {
      id_portal: this.portal().id_portal,
      date,
      visualization_type: 'day',
      from_calendar: 1,
    });
  }, this.day);
  /** The day's bookings, which are tried again together with the marks. */
  protected readonly pending = { ...this.bookings, reload: () => this.retry() };
  protected readonly dayTitle = computed(() => {
    const count = this.bookings.value()?.length ?? 0;
    if (!count && (this.bookings.isLoading() || this.bookings.error())) return formatDate(this.day());
    const bookings =
      count > 1
        ? t('modules.booking.view.number_bookings', { bookings: count })
        : t(`modules.booking.view.${count ? 'one_booking' : 'no_booking'}`);
    return `${bookings} ${t('common.at')} ${formatDate(this.day())}`;
  });
  protected readonly isPast = computed(() => this.day()! < this.today());
  protected readonly canBook = computed(() => {
    const { active, can_book, reservation_type } = this.bookingResource();
    const isFull = reservation_type === 'all_day' && !!this.bookings.value();
    return (
      !!this.day() &&
      !!active &&
      !!can_book &&
      !this.isPast() &&
      !isFull &&
      !this.bookings.isLoading() &&
      !this.bookings.error()
    );
  });
  protected readonly config: ListConfig<Booking> = {
    item: {
      iconLeft: 'calendar',
      title: 'description',
      subtitle: ({ owner }) => owner && `${t('common.by')}: ${owner}`,
      description: 'formated_hour',
      extra: booking => (isApproved(booking) ? '' : t('modules.booking.view.awaiting_moderation')),
      textWrap: true,
    },
  };

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly bookingProvider = inject(BookingProvider);
  private readonly nav = inject(Nav);

  protected choose(value: unknown) {
    // The wheels of the month's picker take the day along: the user has not chosen it.
    const isDay = !this.calendar().nativeElement.classList.contains('show-month-and-year');
    if (typeof value !== 'string') return;
    this.lastChosen.set(value.slice(0, 10));
    this.day.set(isDay ? this.lastChosen() : undefined);
    // What could not be loaded before may come now.
    if (isDay) this.loadMonths(value.slice(0, 7));
  }

  protected showMonth(month: string) {
    if (!this.day()?.startsWith(month)) this.day.set(undefined);
    this.loadMonths(month);
  }

  protected async createBooking() {
    const saved = await this.nav.modal('booking-form', {
      bookingResource: this.bookingResource(),
      date: this.day(),
      portal: this.portal(),
      bookings: this.bookings.value() ?? [],
    }).closed;
    if (saved === false) return this.askAnew();
    if (!saved) {
      // The wanted time may just have gone to somebody else. The day is asked for if its new mark says so.
      this.months = new Set();
      await this.loadMonth(this.day()!.slice(0, 7));
      return this.bookings.refresh();
    }
    const { booking, message } = saved;
    await this.refresh(bookings => (booking ? [...(bookings ?? []), booking] : bookings));
    if (message) await this.pageProvider.showToast(message);
  }

  protected async openInformation() {
    const resource = this.bookingResource();
    const { name, description } = resource;
    const message = description || t('modules.booking.view.no_description', { bookingResource: name });
    const seeRules = { text: t('modules.booking.view.see_rules'), run: () => this.bookingProvider.openRules(resource) };
    await this.pageProvider.showChoice(name, message, [
      ...(hasRules(resource) ? [seeRules] : []),
      { text: t('common.ok'), run: () => undefined },
    ]);
  }

  protected readonly hasOptions = (booking: Booking) => !!this.optionsOf(booking).length;

  protected showOptions(booking: Booking) {
    return this.pageProvider.showActions(titleOf(booking), this.optionsOf(booking));
  }

  /** What the user can do about a booking of the day. */
  private optionsOf(booking: Booking): Action[] {
    if (!booking.can_edit) return [];
    const hasBegun = !toDate(booking.start_date)?.isAfter(dayjs());
    const actions: (Action | false | undefined)[] = [
      this.bookingResource().has_guest_list && {
        text: t('modules.booking.guests.title'),
        icon: 'people',
        run: () => this.openGuests(booking),
      },
      (booking.permissions?.delete || !hasBegun) && {
        text: t('modules.booking.index.cancelBooking.title'),
        icon: 'trash',
        role: 'destructive',
        run: () => this.cancel(booking),
      },
    ];
    return actions.filter(action => !!action);
  }

  private async openGuests(booking: Booking) {
    if (await this.bookingProvider.canNameGuests(booking)) this.nav.modal('booking-guests', { booking });
  }

  private async cancel(booking: Booking) {
    const news = t('modules.booking.view.success.cancel_success');
    const isGone = await this.bookingProvider.cancel(booking, titleOf(booking), news);
    if (isGone === undefined) return;
    // The platform may have done it although its answer got lost.
    await this.refresh(bookings => bookings?.filter(other => !isGone || other.id_booking !== booking.id_booking));
  }

  /** After a change of the day's bookings. */
  private async refresh(change: (bookings?: Booking[]) => Booking[] | undefined) {
    const day = this.day()!;
    const month = day.slice(0, 7);
    this.months = new Set();
    // The marks stay until the new ones come. The day has one of them from now on.
    this.busyDays.update(({ [month]: days, ...all }) => ({ ...all, ...(days && { [month]: new Set(days).add(day) }) }));
    this.loadMonths(month);
    await this.bookings.refresh(change);
  }

  /** Asks for the day as if nothing were known of it: it may have one booking more, whatever its mark says. */
  private async askAnew() {
    const day = this.day();
    // What was known of a day goes with it.
    this.day.set(undefined);
    await this.bookings.reload();
    this.day.set(day);
    await this.retry();
  }

  private async retry() {
    this.months = new Set();
    this.busyDays.set({});
    this.loadMonths(this.day()!.slice(0, 7));
    await this.bookings.reload();
  }

  /** Its neighbours come along: a swipe shows them at once. */
  private loadMonths(month: string) {
    this.month = month;
    for (const by of [-1, 0, 1]) void this.loadMonth(dayjs(month).add(by, 'month').format('YYYY-MM'));
  }

  private async loadMonth(month: string) {
    const { months } = this;
    if (months.has(month)) return;
    months.add(month);
    try {
      const days = await firstValueFrom(
        this.api.get<string[] | null>(path`booking/${this.bookingResource().id_resource}/busyDays`, {
          id_portal: this.portal().id_portal,
          date: month,
          visualization_type: 'month',
          from_calendar: 1,
        }),
      );
      // After a change the months are asked for anew.
      if (months !== this.months) return;
      const busy = new Set((days ?? []).map(day => formatDate(String(day).slice(0, 10), 'YYYY-MM-DD')));
      this.busyDays.update(all => ({ ...all, [month]: busy }));
      // The chosen day looked free by its last mark, and was not asked for.
      const { value, isLoading, refresh } = this.bookings;
      if (busy.has(this.day()!) && !value() && !isLoading()) void refresh();
    } catch (error) {
      months.delete(month);
      // Nobody has asked for its neighbours.
      if (month === this.month && !this.busyDays()[month]) await this.pageProvider.showError(error);
    }
  }
}

const PALE = 'color-mix(in srgb, var(--color-secondary) 20%, transparent)';

const titleOf = ({ description, formated_hour }: Booking) =>
  joinTexts([description, formated_hour && `(${formated_hour})`], ' ');

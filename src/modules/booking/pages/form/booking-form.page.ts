import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import dayjs from 'dayjs';
import { of, timeout } from 'rxjs';
import { formatDate, joinTexts, unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Portal } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { setRequired } from '@/components/item-error/form-controls';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { BookingProvider } from '@/modules/booking/booking.provider';
import { type Booking, type BookingResource, feeText, hasRules } from '@/modules/booking/records';
import { type Slot, findFault, momentsOf, offeredSlots, timeChoices } from '@/modules/booking/slots';
import { ApiProvider, path } from '@/providers/api.provider';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { PageProvider, getErrorMessage } from '@/providers/page.provider';

interface UnitChoice {
  id_unit: number;
  name: string;
  division?: string;
  portal?: string;
}

interface Requester {
  id_user: number;
  name: string;
}

export interface SavedBooking {
  booking?: Booking;
  /** What the platform has to say about it. */
  message?: string;
}

/** Books a common area on a day. Hands back what the platform answers, and false after a try that got no answer. */
@Component({
  selector: 'booking-form-page',
  imports: [
    Empty,
    Header,
    IonButton,
    IonCheckbox,
    IonContent,
    IonInput,
    IonSelect,
    IonSelectOption,
    ItemDate,
    ItemGroup,
    Pending,
    ReactiveFormsModule,
    SendButton,
    TextPipe,
  ],
  templateUrl: './booking-form.page.html',
  styleUrl: './booking-form.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BookingFormPage {
  readonly bookingResource = input.required<BookingResource>();
  /** "YYYY-MM-DD" */
  readonly date = input.required<string>();
  readonly portal = input.required<Portal>();
  readonly bookings = input<Booking[]>([]);
  readonly nav = inject<Nav<SavedBooking | false>>(Nav);

  protected readonly form = inject(FormBuilder).nonNullable.group({
    description: '',
    id_unit: ['' as number | '', Validators.required],
    requester: '' as number | '',
    /** One of the offered times. */
    slot: null as Slot | null,
    schedule_start: '',
    schedule_end: '',
    terms: false,
  });
  private readonly value = toSignal(this.form.valueChanges, { initialValue: this.form.value });

  protected readonly day = computed(() => dayjs(this.date()).startOf('day'));
  protected readonly title = computed(() => `${t('modules.booking.form.title')} ${formatDate(this.date())}`);
  protected readonly type = computed(() => this.bookingResource().reservation_type);
  protected readonly slots = computed(() => offeredSlots(this.bookingResource(), this.day(), this.bookings()));
  protected readonly times = (['schedule_start', 'schedule_end'] as const).map(name => ({
    name,
    label: t(`modules.booking.form.fields.${name}`),
  }));
  protected readonly choices = computed(() => timeChoices(this.bookingResource()));
  protected readonly isOffered = computed(() => this.type() !== 'free' && this.type() !== 'all_day');
  /** The chosen time. A whole day has neither start nor end. */
  protected readonly slot = computed(
    (): Slot | undefined => {
      if (this.type() === 'all_day') return { start: '', end: '' };
      const { slot, schedule_start: start, schedule_end: end } = this.value();
      if (this.isOffered()) return slot ?? undefined;
      return start && end ? { start, end } : undefined;
    },
    // It stays the same while the user fills in the rest of the form.
    { equal: (a, b) => a?.start === b?.start && a?.end === b?.end },
  );
  /** What speaks against it. */
  protected readonly fault = computed(() => {
    const slot = this.slot();
    const resource = this.bookingResource();
    switch (this.type() === 'free' && slot && findFault(resource, slot, this.day())) {
      case 'order':
        return t('modules.booking.form.errors.schedule_start_isAfter_schedule_end');
      case 'past':
        return t('modules.booking.form.errors.now_isAfter_schedule_start');
      case 'window': {
        const { startAvailableTime, endAvailableTime } = resource;
        const window = { start: startAvailableTime || '00:00', end: endAvailableTime || '00:00' };
        return t('modules.booking.form.errors.outside_window', window);
      }
      default:
        return '';
    }
  });

  /** False once a try got no answer: the platform may have booked nonetheless. */
  protected readonly isBooked = signal<false | undefined>(undefined);

  protected readonly hasRules = computed(() => hasRules(this.bookingResource()));

  protected readonly units = load(() =>
    this.api.get<UnitChoice[] | null>('booking/units', {
      id_portal: this.portal().id_portal,
      id_resource: this.bookingResource().id_resource,
    }),
  );
  protected readonly requesters = load(
    id_unit =>
      this.api.get<Requester[] | null>('booking/getUnityResidents', { id_portal: this.portal().id_portal, id_unit }),
    () => (this.bookingResource().fill_request_reservation && this.value().id_unit) || null,
  );
  /** What the chosen time costs. Nobody has to know it to book. */
  protected readonly feeText = feeText;
  protected readonly fee = load(({ start, end }) => {
    if (this.fault()) return of(null);
    const fee = this.api.get<number | string | null>('booking/getBookingReservationFee', {
      scheduleStart: start,
      scheduleEnd: end,
      date: this.day().toISOString(),
      id_portal: this.portal().id_portal,
      id_resource: this.bookingResource().id_resource,
    });
    return fee.pipe(timeout(10_000));
  }, this.slot);
  protected readonly isWaiting = computed(() => this.requesters.isLoading() || this.fee.isLoading());

  protected readonly message = getErrorMessage;

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly bookingProvider = inject(BookingProvider);
  private readonly appReview = inject(AppReviewProvider);

  constructor() {
    effect(() => {
      const { requester, slot, terms } = this.form.controls;
      const { requester_required } = this.bookingResource();
      setRequired(requester, requester_required && this.requesters.value());
      setRequired(slot, this.isOffered());
      for (const { name } of this.times) setRequired(this.form.controls[name], this.type() === 'free');
      setRequired(terms, this.hasRules());
    });
    // An only unit needs no choosing.
    effect(() => {
      const units = this.units.value();
      if (units?.length === 1) this.form.controls.id_unit.setValue(units[0]!.id_unit);
    });
  }

  protected nameOf(unit: UnitChoice) {
    const isMaster = this.portal().type === 'Master condominium';
    return joinTexts([unitLabel(unit), isMaster && unit.portal]);
  }

  protected openTerms() {
    return this.bookingProvider.openRules(this.bookingResource());
  }

  protected save() {
    return this.pageProvider.create<SavedBooking>(
      path`booking/book?id_portal=${this.portal().id_portal}`,
      this.form,
      async saved => {
        this.appReview.addPoint(100);
        await this.pageProvider.modalSuccess(this.nav, t('modules.booking.form.success.save_success'), saved ?? {});
        this.appReview.display();
      },
      { body: () => this.getBody(), onDoubt: () => this.isBooked.set(false) },
    );
  }

  private getBody() {
    const { description, id_unit, requester, terms } = this.form.getRawValue();
    const { start: schedule_start, end: schedule_end } = this.slot()!;
    const { start, end } = momentsOf(this.slot()!, this.day());
    const day = this.date();
    return {
      description,
      id_unit,
      date: this.day().toISOString(),
      terms,
      schedule_start,
      schedule_end,
      id_resource: this.bookingResource().id_resource,
      reservation_fee: this.fee.value() ?? '',
      // A unit where nobody lives has no requester.
      requester: this.bookingResource().fill_request_reservation && !this.requesters.value() ? null : requester,
      start_date: schedule_start ? start.format('YYYY-MM-DD HH:mm') : `${day} 00:00:00`,
      end_date: schedule_end ? end.format('YYYY-MM-DD HH:mm') : `${day} 23:59:00`,
    };
  }
}

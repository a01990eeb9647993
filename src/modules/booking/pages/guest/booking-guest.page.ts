import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input } from '@angular/core';
import {
  type AbstractControl,
  FormArray,
  type FormControl,
  NonNullableFormBuilder,
  ReactiveFormsModule,
  Validators,
} from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Section } from '@/components/section/section.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { BookingProvider } from '@/modules/booking/booking.provider';
import { isPhone } from '@/modules/booking/phone';
import {
  type Booking,
  type Guest,
  type GuestList,
  isApproved,
  isSameGuest,
  isSamePerson,
} from '@/modules/booking/records';
import { GatekeeperProvider } from '@/modules/gatekeeper/gatekeeper.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { Lines, newLine } from './lines.component';

const phoneValidator = ({ value }: AbstractControl<string>) => (!value || isPhone(value) ? null : { phone: true });

/** Adds a guest to the list of a booking, or changes one. Hands back the list as the platform has saved it. */
@Component({
  selector: 'booking-guest-page',
  imports: [
    Fields,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonInput,
    ItemGroup,
    Lines,
    ReactiveFormsModule,
    Section,
    SendButton,
    TextPipe,
  ],
  templateUrl: './booking-guest.page.html',
  styles: `
    .companions {
      display: flex;
      align-items: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BookingGuestPage implements OnInit {
  readonly booking = input.required<Booking>();
  /** One of the list to change, or a new one of whom something is known. */
  readonly guest = input<Guest>();
  readonly nav = inject<Nav<GuestList>>(Nav);

  protected readonly form = inject(NonNullableFormBuilder).group({
    name: ['', Validators.required],
    number_companions: [0, [Validators.required, Validators.pattern(/^\d*$/)]],
    phones: new FormArray<FormControl<string>>([]),
    emails: new FormArray<FormControl<string>>([]),
    has_access_key: true,
  });
  protected readonly phoneValidator = phoneValidator;
  protected readonly hasAccessControl = computed(
    () => !this.guest() && !!this.session.portal()?.modules?.['access_control_guest']?.show,
  );
  protected readonly keyField: Field<typeof this.form.value>[] = [
    { name: 'has_access_key', label: t('modules.gatekeeper.auth-person.form.has_access_key'), type: 'toggle' },
  ];

  /** How many like the guest the list had at first. */
  private namesakes?: number;
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly bookingProvider = inject(BookingProvider);
  private readonly gatekeeperProvider = inject(GatekeeperProvider);

  ngOnInit(): void {
    const guest = this.guest();
    if (!guest) return;
    const { name, number_companions, phones, emails, has_access_key = true } = guest;
    this.form.patchValue({ name, number_companions: number_companions ?? 0, has_access_key });
    for (const { number } of phones ?? []) this.form.controls.phones.push(newLine(number, phoneValidator));
    for (const { address } of emails ?? []) this.form.controls.emails.push(newLine(address));
  }

  protected changeNumberCompanion(step: number) {
    const control = this.form.controls.number_companions;
    control.setValue(Math.max(0, (Number(control.value) || 0) + step));
  }

  protected async save() {
    const { phones } = this.form.controls;
    if (phones.invalid) return void this.pageProvider.showError(t('modules.booking.guest.invalid_phone'));
    if (!this.pageProvider.formValidate(this.form)) return;
    const guest = this.getGuest();
    const saving = this.bookingProvider.changeGuests(this.booking().id_booking, guests => this.putIn(guests, guest));
    const saved = await this.pageProvider.waitFor(saving);
    if (!saved) return;
    await this.nav.close(saved);
    const visit = saved.guests?.at(-1)?.visit_prevision;
    const isInvited = !this.guest() && saved.booking && isApproved(saved.booking) && saved.booking.can_visit_prevision;
    if (isInvited && visit) await this.gatekeeperProvider.share(visit);
  }

  private getGuest(): Guest {
    const { phones, emails, number_companions, ...fields } = this.form.getRawValue();
    return {
      ...fields,
      number_companions: Number(number_companions),
      phones: phones.map(number => ({ number })),
      emails: emails.map(address => ({ address })),
    };
  }

  /** The list with the guest in the place of the former entry, or at the end. */
  private putIn(guests: Guest[], guest: Guest): Guest[] {
    const namesakes = guests.filter(other => isSamePerson(other, guest));
    // One more than at the first try: the guest is there, only the answer was lost.
    const isSaved = namesakes.length > (this.namesakes ??= namesakes.length);
    const former = guests.find(other => isSameGuest(other, this.guest())) ?? (isSaved && namesakes.at(-1));
    if (!former) return [...guests, guest];
    return guests.map(other => (other === former ? { id_guest: former.id_guest, ...guest } : other));
  }
}

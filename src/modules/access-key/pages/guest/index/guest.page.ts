import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons/components';
import { checkmarkCircle, chevronForward, happyOutline, lockClosed, pulse } from 'ionicons/icons';
import { map } from 'rxjs';
import { onReturn } from '@/app/awake';
import { clock } from '@/app/clock';
import { openAddress } from '@/app/device';
import { environment } from '@/app/environment';
import { isSet } from '@/app/flag';
import { formatDate, joinTexts, unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { PageLoader } from '@/app/navigation';
import type { PageName } from '@/app/pages';
import type { MenuEntry } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { QrCode } from '@/components/qr-code/qr-code.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { loadBeforehand } from '@/modules/access-key/beforehand';
import { Doors } from '@/modules/access-key/doors.component';
import { getFacialCard, registerFace } from '@/modules/access-key/facial-card';
import { wearColor } from '@/modules/access-key/guest-theme';
import { InvitationProvider, type Welcome } from '@/modules/access-key/invitation.provider';
import { Perimeter } from '@/modules/access-key/perimeter';
import { PerimeterNotice } from '@/modules/access-key/perimeter.component';
import { type AccessControlDevice, type AccessKey, putDoor } from '@/modules/access-key/records';
import { visitDays, weekdays } from '@/modules/gatekeeper/weekdays';
import { PageProvider, getErrorMessage } from '@/providers/page.provider';
import { getMapAddress } from './map-address';
import { getValidity } from './validity';
import { VisitorDocuments } from './visitor-documents.component';

/** The pages that offer a single way in. The others offer all that the invitation has. */
const ways: Partial<Record<PageName, AccessKey['type']>> = {
  'access-key-guest-index': 'Chave Virtual',
  'facial-recognition-index': 'Acesso Facial',
};

/** What guests see who open the link of their invitation: who invites them where, and what lets them in. */
@Component({
  selector: 'guest-page',
  imports: [
    Doors,
    Header,
    IonButton,
    IonCard,
    IonCardHeader,
    IonCardTitle,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonSpinner,
    Pending,
    PerimeterNotice,
    QrCode,
    Refresher,
    TextPipe,
    VisitorDocuments,
    WallIcons,
  ],
  templateUrl: './guest.page.html',
  styleUrl: './guest.page.css',
  providers: [Perimeter],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '(window:online)': 'online.set(true)',
    '(window:offline)': 'online.set(false)',
    // Another tab may have been given the token of the invitation.
    '(window:storage)': 'welcome.error() && welcome.refresh()',
  },
})
export default class GuestPage {
  readonly link = input.required<string>();

  private readonly nav = inject(Nav);
  private readonly invitations = inject(InvitationProvider);
  private readonly pageProvider = inject(PageProvider);
  protected readonly perimeter = inject(Perimeter);
  protected readonly online = signal(navigator.onLine);
  private readonly now = clock();
  private readonly way = ways[this.nav.name];

  /** Nothing where the invitation has no key for this page. */
  protected readonly welcome = load(
    link => this.invitations.getInvitation(link).pipe(map(welcome => (this.findKey(welcome) ? welcome : null))),
    this.link,
  );
  private readonly invitation = computed(() => this.welcome.value()?.invitation);
  /** It says how long the invitation holds and how the page looks. */
  private readonly key = computed(() => this.findKey(this.welcome.value()));
  private readonly look = computed(() => this.key()?.look_and_feel ?? {});
  protected readonly logo = computed(() => this.look().logo_app || this.look().logo);
  private readonly appName = computed(() => this.look().app_name || environment.name);
  protected readonly title = computed(() => `${this.appName()} - ${environment.description}`);
  protected readonly home = computed(() => unitLabel(this.invitation()?.unit));
  protected readonly date = computed(() => {
    const { duration, prevision_start: start, prevision_end: end } = this.invitation() ?? {};
    if (duration !== 'Temporary') return formatDate(start, 'DD/MM/YYYY HH:mm');
    const until = end && `${t('common.filter.fields.end_date').toLowerCase()} ${formatDate(end)}`;
    return joinTexts([formatDate(start), until], ' ');
  });
  /** The days of the week on which the doors open. */
  protected readonly weekdays = computed(() => {
    const days = visitDays(this.invitation() ?? {});
    return weekdays()
      .filter(({ number }) => days.includes(number))
      .map(({ label }) => label)
      .join(', ');
  });

  protected readonly documentsSent = linkedSignal(() => {
    const { fields = [], invitation } = this.welcome.value() ?? {};
    return fields.every(({ label }) => invitation?.documents?.[label.toLowerCase() as 'cpf' | 'rg' | 'cnh']);
  });
  private readonly hasFace = linkedSignal(() => !!this.invitation()?.visitant_image);

  private readonly validity = computed(() => {
    const recurrence = this.way ? [] : this.invitation()?.recurrence;
    return getValidity(this.now(), this.key() ?? { type: 'Chave Virtual' }, recurrence);
  });
  protected readonly ended = computed(() => this.validity().ended);
  /** Faces can be registered before the visit. */
  protected readonly started = computed(() => this.way === 'Acesso Facial' || this.validity().started);
  protected readonly isOpen = computed(() => this.documentsSent() && this.started() && !this.ended());

  private readonly hasDoors = computed(() => {
    if (this.way) return this.way === 'Chave Virtual';
    return isSet(this.invitation()?.portal.virtual_key) && !!this.findOwn('Chave Virtual');
  });
  protected readonly showsDoors = computed(() => this.hasDoors() && this.isOpen() && this.perimeter.near());
  /** Who takes a step back from the entrance, or has the phone sleep there, finds them again at once. */
  private readonly keepsDoors = linkedSignal<boolean, boolean>({
    source: this.showsDoors,
    computation: (shown, before) => shown || !!before?.value,
  });
  protected readonly doors = load(
    link => this.invitations.getDoors(link),
    () => (this.keepsDoors() ? this.link() : undefined),
  );

  /** The text of the code that readers accept for the whole visit. */
  protected readonly code = computed(() => {
    const shown = !this.way && this.isOpen() && isSet(this.invitation()?.portal.qr_code);
    return shown ? this.findOwn('QR Code')?.key : undefined;
  });

  private readonly takesFaces = computed(() => {
    const { portal, facial_entry } = this.invitation() ?? {};
    const isOffered = this.way !== 'Chave Virtual' || isSet(portal?.allow_face_registration);
    return isSet(portal?.facial) && isSet(facial_entry) && isOffered;
  });
  protected readonly cards = computed((): MenuEntry[] => {
    const invitation = this.invitation();
    if (!invitation || this.ended()) return [];
    const { dynamic_qr_code, inverse_qr_code } = invitation.portal;
    const inverse = this.findOwn('QR Code Inverso');
    // Where the phone is may still be unknown.
    const isFar = this.perimeter.distance()! > 0;
    const color = 'var(--color-primary)';
    return [
      this.takesFaces() && getFacialCard(this.hasFace(), () => this.registerFace()),
      !this.way &&
        isSet(dynamic_qr_code) &&
        this.findOwn('QR Code Dinâmico') && {
          color,
          icon: 'qr-code',
          title: t('modules.access-key.dynamic-qr-code.generate'),
          page: () => this.nav.modal('dynamic-qr-code', { data: invitation, is_guest: true }),
        },
      !this.way &&
        isSet(inverse_qr_code) &&
        inverse &&
        this.isOpen() &&
        !isFar && {
          color,
          icon: 'scan',
          title: t('modules.access-key.qr-code.scan'),
          page: () => this.nav.modal('qr-code-scan', { link: this.link(), accessKey: inverse }),
        },
    ].filter(card => !!card);
  });

  protected readonly message = getErrorMessage;

  constructor() {
    wearColor(() => this.look().primary_color);
    onReturn(() => Promise.all([this.welcome.refresh(), this.doors.refresh()]));
    // These icons are part of the code: at the gate there may be no connection to fetch them.
    addIcons({ checkmarkCircle, chevronForward, happyOutline, lockClosed, pulse });
    inject(PageLoader).preload('access-key-guest-selection', 'dynamic-qr-code');
    loadBeforehand(() => (this.cards().length ? ['qr-code-scan'] : []));
    loadBeforehand(
      () => (this.cards().length && this.takesFaces() ? ['pre-facial-recognition', 'facial-recognition-capture'] : []),
      { faces: true },
    );
    effect(() => {
      if (this.key()) document.title = `${this.appName()} - ${this.way ?? t('modules.access-devices.index.title')}`;
    });
    effect(() => {
      const invitation = this.invitation();
      if (invitation && this.way !== 'Acesso Facial') {
        this.perimeter.start(invitation.portal.coordinates, { ask: false });
      }
    });
  }

  protected async open(device: AccessControlDevice) {
    const door = await this.nav.modal('access-key-guest-selection', { link: this.link(), device }).closed;
    await this.doors.refresh(doors => putDoor(doors, door));
  }

  protected showAddress(address: string) {
    return openAddress(getMapAddress(address));
  }

  private async registerFace() {
    if (!this.way && !/chrom|crios|safari/i.test(navigator.userAgent)) {
      return this.pageProvider.showAlert(t('modules.access-key.messages.error.browser_unsupported'));
    }
    const face = await registerFace(this.hasFace(), 'facial-recognition-capture', {
      nav: this.nav,
      pageProvider: this.pageProvider,
      data: this.invitation()!,
    });
    if (face) this.hasFace.set(true);
  }

  private findKey(welcome?: Welcome | null) {
    const keys = welcome?.invitation.access_keys;
    return this.way ? keys?.findLast(({ type }) => type === this.way) : keys?.[0];
  }

  private findOwn(wanted: AccessKey['type']) {
    return this.invitation()?.access_keys?.find(({ type }) => type === wanted);
  }
}

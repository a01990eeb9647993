import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { environment } from '@/app/environment';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { withWords } from '@/app/portal-words';
import type { Portal } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { Success } from '@/components/success/success.component';
import { loadBeforehand } from '@/modules/access-key/beforehand';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';

/** Has people without an invitation announce themselves at a portal, by a link that the portal gives out. */
@Component({
  selector: 'guest-register-page',
  imports: [
    Fields,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    ItemDate,
    ItemGroup,
    Pending,
    ReactiveFormsModule,
    SendButton,
    Success,
    TextPipe,
  ],
  templateUrl: './guest-register.page.html',
  styles: `
    h2 {
      margin: 8px 0;
      font-size: 1.3rem;
      font-weight: 650;
    }
    p {
      margin: 0 0 20px;
      color: var(--ink-soft);
      line-height: 1.45;
    }
    q-item-group ion-button {
      margin: 6px 8px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class GuestRegisterPage {
  readonly token = input.required<string>();

  protected readonly title = `${environment.name} - ${environment.description}`;
  protected readonly portal = load(
    token =>
      this.api
        .get<{ portal: Portal } | null>(path`portal/info/token/${token}`, undefined, { guest: true })
        .pipe(map(answer => answer && withWords(answer.portal))),
    this.token,
  );
  protected readonly sent = signal(false);

  protected readonly form = inject(NonNullableFormBuilder).group({
    full_name: ['', Validators.required],
    cpf: ['', Validators.required],
    rg: ['', Validators.required],
    birth_date: ['', Validators.required],
    phone: ['', Validators.required],
    photo: ['', Validators.required],
  });
  protected readonly fields: Field<typeof this.form.value>[] = [
    { name: 'full_name', label: t('modules.access-key.register.form.full_name'), autocapitalize: 'words' },
    { name: 'phone', label: t('modules.access-key.register.form.phone'), mask: 'phone' },
    { name: 'cpf', label: t('modules.access-key.register.form.cpf'), mask: 'cpf' },
    { name: 'rg', label: t('modules.access-key.register.form.rg'), mask: 'rg' },
  ];

  private readonly nav = inject(Nav);
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);

  constructor() {
    loadBeforehand(() => (this.portal.value() ? ['guest-facial-recognition-capture'] : []), { faces: true });
  }

  protected async capture() {
    const photo = await this.nav.modal('guest-facial-recognition-capture').closed;
    if (photo) this.form.patchValue({ photo });
  }

  protected send() {
    const address = path`access-control/authorized-visitor/guest/${this.token()}`;
    return this.pageProvider.create(address, this.form, () => this.sent.set(true), { guest: true });
  }
}

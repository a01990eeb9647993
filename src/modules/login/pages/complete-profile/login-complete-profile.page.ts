import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { switchMap } from 'rxjs';
import { onReturn } from '@/app/awake';
import { environment } from '@/app/environment';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { Navigation } from '@/app/navigation';
import type { Portal } from '@/app/records';
import { type TextKey, TextPipe, t } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { Empty } from '@/components/empty/empty.component';
import { Greeting } from '@/components/greeting/greeting.component';
import { Header } from '@/components/header/header.component';
import { ImageEditorLink } from '@/components/image-editor/image-editor-link.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Section } from '@/components/section/section.component';
import { ProbativeDocuments } from '@/modules/user/probative-documents.component';
import { type MeModeration, isComplete } from '@/modules/user/records';
import { UserProvider } from '@/modules/user/user.provider';
import { ApiProvider, path } from '@/providers/api.provider';
import { MeProvider } from '@/providers/me.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { Declarations } from './declarations.component';

const personalData = ['name', 'cpf', 'rg', 'email', 'occupation', 'date_of_birth', 'phones', 'gender'];
const withCard = [
  ...personalData,
  'photo',
  'supporting_documents',
  'other_users',
  'pets',
  'vehicles',
  'request_access_device',
];

/** Keeps the user out of a portal until the profile holds what the portal asks for, and has the user complete it. */
@Component({
  selector: 'login-complete-profile-page',
  imports: [
    Avatar,
    Declarations,
    Empty,
    Greeting,
    Header,
    ImageEditorLink,
    IonButton,
    IonButtons,
    IonCard,
    IonContent,
    IonIcon,
    IonTitle,
    IonToolbar,
    Pending,
    ProbativeDocuments,
    Refresher,
    Section,
    TextPipe,
  ],
  templateUrl: './login-complete-profile.page.html',
  styleUrl: './login-complete-profile.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LoginCompleteProfilePage {
  /** The portal at whose gate the user stands. Whoever chooses another one leaves this page. */
  protected readonly portal = signal<Portal | undefined>(undefined);

  protected readonly moderation = load(
    id_portal => this.userProvider.getModeration(id_portal).pipe(switchMap(record => this.letThrough(record))),
    () => this.portal()?.id_portal,
  );

  /** The conversation with the management about the registration. */
  protected readonly message = load(
    id => this.api.getWithCache<object>(path`message/${id}`, { id_portal: this.portal()!.id_portal }),
    () => this.moderation.value()?.id_message,
  );

  protected readonly issues = computed(() => this.moderation.value()?.profile_issues ?? []);
  protected readonly lacksPhoto = computed(() => this.lacks('photo'));
  protected readonly lacksDocuments = computed(() => this.lacks('supporting_documents'));
  /** What the portal asks for that has no card here: the user has to know of it. */
  protected readonly others = computed(() =>
    joinTexts(
      this.issues()
        .filter(({ key }) => !withCard.includes(key))
        .map(({ label }) => label),
      ', ',
    ),
  );
  protected readonly missingData = computed(() =>
    this.issues()
      .filter(({ key }) => personalData.includes(key))
      .map(({ label }) => label || t('modules.login.complete_profile.personal_data'))
      .join(', '),
  );
  /** Where the documents and the registration stand, as long as the management has a say in it. */
  protected readonly documentsNote = computed((): TextKey | undefined => {
    const { moderated, supporting_document_status: status } = this.moderation.value() ?? { moderated: true };
    if (status === 'refused') return 'modules.login.complete_profile.documents_refused';
    if (status === 'waiting') return 'modules.login.complete_profile.documents_waiting';
    return moderated ? undefined : 'modules.login.complete_profile.moderation_waiting';
  });

  /** The new photo, when it could not be sent. */
  protected readonly unsentPhoto = signal('');
  /** The user has filled in here what was missing. */
  private hasSaved = false;

  private readonly nav = inject(Nav);
  private readonly navigation = inject(Navigation);
  private readonly api = inject(ApiProvider);
  private readonly me = inject(MeProvider);
  private readonly pageProvider = inject(PageProvider);
  protected readonly session = inject(SessionProvider);
  private readonly userProvider = inject(UserProvider);

  constructor() {
    onReturn(() => this.moderation.refresh());
  }

  protected ionViewWillEnter(): void {
    const session = this.session.current();
    if (!session) return void this.navigation.setRoot(environment.pages.login);
    this.portal.set(session.portal);
    void this.moderation.reload();
    if (!session.portal) void this.changePortal();
  }

  protected async changePortal(): Promise<void> {
    await this.nav.modal('login-portal-selection').closed;
    if (!this.nav.isLeft) void this.moderation.reload();
  }

  protected async openProfile(): Promise<void> {
    const saved = await this.nav.modal('me', { meModeration: this.moderation.value(), others: false }).closed;
    this.hasSaved ||= !!saved;
    void this.moderation.reload();
  }

  protected openMessage(): void {
    void this.nav.push('message-view', { message: this.message.value() });
  }

  protected async changePhoto(picture: string): Promise<void> {
    const isSent = await this.userProvider.photoChange(picture, () => {
      this.unsentPhoto.set('');
      return this.moderation.reload();
    });
    if (!isSent) this.unsentPhoto.set(picture);
  }

  protected async logout(): Promise<void> {
    const title = t('modules.login.complete_profile.logout_alert.title');
    const yes = t('common.pages.logout');
    if (await this.pageProvider.confirm({ title, yes, no: t('common.cancel') }))
      await this.pageProvider.waitFor(this.pageProvider.signOut());
  }

  /** Opens the home page as soon as nothing is pending. Who has opened a page above this one goes on there first. */
  private async letThrough(moderation: MeModeration | null) {
    const { id_portal } = this.portal()!;
    if (moderation && isComplete(moderation)) {
      const isCurrent = this.session.watch();
      await this.me.sessionRefresh();
      const isShown = (await this.navigation.topPage())?.nav === this.nav;
      if (isCurrent() && isShown) await this.userProvider.enterPortal(id_portal, this.hasSaved);
    }
    return moderation;
  }

  private lacks(issue: string) {
    return this.issues().some(({ key }) => key === issue);
  }
}

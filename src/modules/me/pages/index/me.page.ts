import { ChangeDetectionStrategy, Component, ViewEncapsulation, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { firstValueFrom } from 'rxjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { type Part, Segment } from '@/components/segment/segment.component';
import { TextDirective } from '@/components/text/text.directive';
import { OtherForm } from '@/modules/user/other-form.component';
import { PersonForm } from '@/modules/user/person-form.component';
import { type FullUser, type MeModeration, isComplete } from '@/modules/user/records';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The signed-in user's own record. Hands it back when it is opened without the others and saved. */
@Component({
  selector: 'me-index-page',
  imports: [
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonToolbar,
    OtherForm,
    PersonForm,
    Segment,
    TextDirective,
    TextPipe,
  ],
  templateUrl: './me.page.html',
  styles: `
    me-index-page footer p :is(a, b, strong) {
      color: var(--primary-ink);
      font-weight: 650;
    }
  `,
  // The notice comes with markup of its own.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MePage {
  /** What the portal still asks for. */
  readonly meModeration = input<MeModeration>();
  /** Whether vehicles, pets and devices are shown too. Without them the page closes once the record is saved. */
  readonly others = input(true);
  readonly nav = inject<Nav<FullUser>>(Nav);

  protected readonly tab = signal<'user' | 'others'>('user');
  protected readonly tabs = computed(() => {
    const user: Part<'user' | 'others'> = {
      value: 'user',
      label: t('modules.user.person-form.tab_user'),
      icons: ['person'],
    };
    const label = t('modules.user.person-form.tab_others');
    const others = { value: 'others' as const, label, icons: ['car', 'paw'], iconsOnly: true };
    return this.session.portal()?.type === 'Cooperative' ? [user] : [user, others];
  });
  /** The record since its vehicles, pets or phones have changed. The form beside them keeps what is typed in it. */
  protected readonly changed = signal<FullUser | undefined>(undefined);
  /** The record as it was saved with gaps: whoever leaves them open hands it back all the same. */
  protected readonly stored = signal<FullUser | undefined>(undefined);
  /** What the platform says about personal data, with markup. The page does without when it does not come. */
  protected readonly notice = signal<string | undefined>(undefined);

  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly userProvider = inject(UserProvider);

  protected readonly idUser = this.session.user()?.id_user;

  protected ionViewWillEnter(): void {
    this.userProvider.removalNotice().subscribe({
      next: answer => this.notice.set(answer?.remove_data_message),
      error: console.warn,
    });
  }

  protected async saved({ user, missing }: { user: FullUser; missing: string[] }): Promise<void> {
    await this.session.registerUser(user);
    if (missing.length) {
      this.stored.set(user);
      return this.pageProvider.showToast(t('modules.user.person-form.incomplete', { missing: missing.join(', ') }));
    }
    const text = t('modules.user.person-form.updated');
    if (!this.others()) return this.pageProvider.modalSuccess(this.nav, text, user);
    void this.pageProvider.showToast(text);
    await this.announceCompletion();
  }

  protected offerRemoval(): Promise<void> {
    const portal = this.session.portal();
    const title = t('modules.me.index.remove_data.title');
    const warning = t('modules.me.index.remove_data.text');
    const requested = () => this.pageProvider.showToast(t('modules.me.index.remove_data.requested'));
    const remove = {
      text: t('modules.me.index.remove_data.confirm'),
      danger: true,
      run: () => this.userProvider.removeData(requested),
    };
    const cancel = { text: t('common.cancel'), run: () => {} };
    if (!portal) return this.pageProvider.showChoice(title, warning, [cancel, remove]);
    const leave = { text: t('common.pages.unsubscribe'), run: () => this.userProvider.leavePortal(portal.id_portal) };
    return this.pageProvider.showChoice(title, `${warning}\n\n${t('modules.me.index.remove_data.or_leave')}`, [
      leave,
      remove,
    ]);
  }

  /** Tells the user once that nothing is left of what the portal has asked for. */
  private async announceCompletion() {
    const portal = this.session.portal();
    if (!portal?.profile_issues?.length) return;
    const moderation = await firstValueFrom(this.userProvider.getModeration(portal.id_portal)).catch(() => undefined);
    if (isComplete(moderation)) await this.userProvider.enterPortal(portal.id_portal, true);
  }
}

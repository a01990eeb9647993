import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { isNative, openAddress } from '@/app/device';
import { environment } from '@/app/environment';
import { Nav } from '@/app/nav';
import { Navigation, PageLoader } from '@/app/navigation';
import type { MenuEntry } from '@/app/records';
import { openSignUp } from '@/app/sign-up';
import { t } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { othersTitle } from '@/modules/others-users/title';
import { UserProvider } from '@/modules/user/user.provider';
import { ApiProvider } from '@/providers/api.provider';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Who is signed in and where, and what that user can do about it. */
@Component({
  selector: 'menu-selection-page',
  imports: [Avatar, IonIcon, IonItem, IonLabel],
  template: `
    <ion-item lines="full">
      <q-avatar slot="start" [name]="user?.name" [photo]="user?.photo" />
      <ion-label class="ion-text-wrap">
        <h2>{{ user?.name }}</h2>
        <p>{{ portal?.name }}</p>
      </ion-label>
    </ion-item>
    @for (entry of entries; track entry) {
      <ion-item button lines="none" [detail]="false" (click)="open(entry)">
        <ion-icon slot="start" aria-hidden="true" [name]="entry.icon" />
        <ion-label class="ion-text-wrap">{{ entry.title }}</ion-label>
      </ion-item>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MenuSelectionPage {
  private readonly nav = inject(Nav);
  private readonly navigation = inject(Navigation);
  private readonly pageProvider = inject(PageProvider);
  private readonly api = inject(ApiProvider);
  private readonly userProvider = inject(UserProvider);
  private readonly appReview = inject(AppReviewProvider);

  private readonly session = inject(SessionProvider).current();
  protected readonly user = this.session?.user;
  protected readonly portal = this.session?.portal;
  protected readonly entries = this.session ? this.generateSecondaryMenu() : [];

  constructor() {
    inject(PageLoader).preload('me');
  }

  protected async open({ page }: MenuEntry) {
    await this.nav.close();
    if (typeof page === 'string') await this.navigation.push(page);
    else page();
  }

  private generateSecondaryMenu(): MenuEntry[] {
    const resident = !!this.portal && this.portal.type !== 'Cooperative';
    const entries: (MenuEntry & { shown?: boolean })[] = [
      {
        page: () => this.portalChange(),
        title: t('common.pages.portal_change'),
        icon: 'swap-horizontal',
        shown: resident || !this.portal,
      },
      { page: 'me', title: t('common.pages.me'), icon: 'person' },
      {
        page: 'others-users',
        title: othersTitle(this.portal),
        icon: 'people',
        shown: resident && !this.user?.temporary_tenant,
      },
      { page: () => this.review(), title: t('common.pages.app_review'), icon: 'heart', shown: isNative },
      { page: () => this.register(), title: t('common.pages.register'), icon: 'add', shown: resident || !this.portal },
      {
        page: () => this.userProvider.leavePortal(this.portal!.id_portal),
        title: t('common.pages.unsubscribe'),
        icon: 'home',
        shown: resident,
      },
      { page: () => this.privacyPolicy(), title: t('common.pages.privacy_policy'), icon: 'document' },
      { page: () => this.logout(), title: t('common.pages.logout'), icon: 'arrow-redo' },
    ];
    return entries.filter(({ shown = true }) => shown);
  }

  private portalChange() {
    this.navigation.modal('login-portal-selection');
  }

  private review() {
    this.appReview.reset();
    this.appReview.display(true);
  }

  private register() {
    void openSignUp(this.user?.user);
  }

  private privacyPolicy() {
    void openAddress(environment.privacy_policy);
  }

  /** The session on this phone ends whether or not the platform hears of it. */
  private logout() {
    this.api.post('auth/logout', {}).subscribe({ error: console.warn });
    // The phone's plugins may take seconds to let go.
    void this.pageProvider.waitFor(this.pageProvider.signOut());
  }
}

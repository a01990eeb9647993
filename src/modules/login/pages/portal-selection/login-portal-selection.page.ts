import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { firstValueFrom } from 'rxjs';
import { environment } from '@/app/environment';
import { Navigation, PageLoader } from '@/app/navigation';
import type { Portal, User } from '@/app/records';
import { TextPipe, UserError, t } from '@/app/texts';
import { Greeting } from '@/components/greeting/greeting.component';
import { Header } from '@/components/header/header.component';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { NoPortal } from '@/components/no-portal/no-portal.component';
import { TextDirective } from '@/components/text/text.directive';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** A portal that the user may enter. */
interface Row {
  id_portal: number;
  name?: string;
  /** A notice with markup. */
  message?: string;
}

/** Where the user chooses the portal to work in, after each sign-in and whenever there is none. */
@Component({
  selector: 'login-portal-selection-page',
  imports: [Greeting, Header, InfiniteScroll, IonCard, IonContent, List, NoPortal, TextDirective, TextPipe],
  templateUrl: './login-portal-selection.page.html',
  styleUrl: './login-portal-selection.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LoginPortalSelectionPage {
  protected readonly searchTerm = signal('');
  protected readonly data = signal<Row[]>([]);
  protected readonly named = computed(() => this.data().filter(({ name }) => name?.trim()));
  protected readonly notices = computed(() => this.data().filter(({ message }) => message?.trim()));

  protected readonly config: ListConfig<{ name?: string }> = {
    item: { title: 'name', iconRight: 'log-in', textWrap: true },
  };
  protected readonly realEstate = [{ name: t('common.pages.real-estate-user') }];

  protected readonly session = inject(SessionProvider);
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly navigation = inject(Navigation);
  private readonly loader = inject(PageLoader);

  protected ionViewDidEnter() {
    this.loader.preload(environment.pages.home, 'home-default');
  }

  protected async goPortal({ id_portal, name }: Row) {
    const loading = this.pageProvider.loading(`${t('common.loading')} ${name}...`);
    const isCurrent = this.session.watch();
    try {
      const answer = this.api.post<{ user: User; portal?: Portal }>('me/change-portal', { id_portal });
      const { user, portal } = await firstValueFrom(answer);
      if (!portal) throw new UserError(t('common.validations.portal-loading.text'));
      await this.session.registerUser(user);
      await this.session.registerPortal(portal);
      if (!isCurrent()) return;
      const incomplete = portal.need_to_complete_profile || portal.supporting_document_status;
      await this.navigation.setRoot(incomplete ? 'login-complete-profile' : environment.pages.home);
    } catch (error) {
      void this.pageProvider.showError(error);
    } finally {
      await loading.close();
    }
  }

  /** Listings need no portal: the home page leads to them. */
  protected goRealEstate() {
    void this.navigation.setRoot(environment.pages.home);
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import type { UserInfo } from '@/modules/user/records';
import { path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The people of one unit, to look up or, with `list-mode-selector`, to choose one of them. */
@Component({
  selector: 'user-unit-view-from-unit-page',
  imports: [Fab, ListPage, TextPipe],
  template: `
    <q-list-page
      [title]="session.portal()?.nomenclatures.user_plural ?? ('modules.user.index.title' | t)"
      [api]="api()"
      [params]="params()"
      [(search)]="searchTerm"
      [config]="config"
      emptyIcon="search"
      [empty]="'modules.user.index.empty_search' | t"
      [picker]="this['list-mode-selector']()"
      (itemsAction)="nav.modal('user-unit-view', { user_unit: $event.row })"
    >
      <q-fab [label]="'modules.others_users.person-form.add_user' | t" (click)="addUser()" />
    </q-list-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserUnitViewFromUnitPage {
  readonly id_unit = input.required<number>();
  readonly show_all = input(false, { transform: Boolean });
  readonly 'list-mode-selector' = input(false, { transform: Boolean });
  readonly nav = inject<Nav<UserInfo>>(Nav);
  protected readonly session = inject(SessionProvider);

  protected readonly searchTerm = signal('');
  protected readonly api = computed(() => path`me/unit/${this.id_unit()}/user`);
  protected readonly params = computed(() => ({
    name: this.searchTerm(),
    status: 'active',
    show_all: this.show_all(),
  }));
  protected readonly config: ListConfig<UserInfo> = {
    item: { title: 'name', description: 'profile', avatar: 'photo', textWrap: true },
  };

  protected async addUser() {
    await this.nav.modal('others-users-form', { id_unit: this.id_unit() }).closed;
    await this.nav.reload();
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { unitLabel } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import type { UserInfo } from '@/modules/user/records';
import { SessionProvider } from '@/providers/session.provider';

/** The people who live in the condominium today. */
@Component({
  selector: 'user-unit-index-page',
  imports: [ListPage, TextPipe],
  template: `
    <q-list-page
      api="users/active"
      [title]="title()"
      [params]="{ name: search(), full_profile: true, all_units_responsible: true }"
      [(search)]="search"
      [config]="config"
      [tappable]="canOpen"
      [empty]="'modules.user-unit.index.empty' | t"
      (itemsAction)="nav.modal('user-unit-view', { user_unit: $event.row })"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserUnitPage {
  protected readonly search = signal('');
  protected readonly title = computed(
    () => this.session.portal()?.nomenclatures.user_plural ?? t('modules.user-unit.index.title'),
  );

  protected readonly config: ListConfig<UserInfo> = {
    item: {
      avatar: 'photo',
      title: 'name',
      subtitle: ({ units }) => units?.map(unitLabel).join(', '),
      description: 'occupation',
      textWrap: true,
    },
  };

  protected readonly canOpen = ({ isTemporaryTenant }: UserInfo) => !isTemporaryTenant;

  protected readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);
}

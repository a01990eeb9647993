import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import type { UserUnit } from '@/modules/user/records';
import { SessionProvider } from '@/providers/session.provider';

/** Chooses the resident for whom somebody of the condominium's staff does something. */
@Component({
  selector: 'select-user-unit',
  imports: [ListPage, TextPipe],
  template: `
    <q-list-page
      api="user_unit/active"
      [title]="title()"
      [params]="{ full_profile: true, responsible: search() }"
      [(search)]="search"
      [config]="config"
      [empty]="'modules.select-user-unit.index.empty' | t"
      [picker]="true"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class SelectUserUnitPage {
  readonly nav = inject<Nav<UserUnit>>(Nav);

  protected readonly search = signal('');
  protected readonly title = computed(() => {
    const { user_single } = this.session.portal()?.nomenclatures ?? {};
    return t('modules.select-user-unit.index.title') + (user_single?.toLowerCase() ?? '');
  });

  protected readonly config: ListConfig<UserUnit> = {
    dividedBy: 'division',
    dividedByLabel: 'division',
    item: { avatar: 'photo', title: 'name', subtitle: 'unit' },
  };

  private readonly session = inject(SessionProvider);
}

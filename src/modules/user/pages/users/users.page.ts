import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { formatDate, joinTexts, unitLabel } from '@/app/format';
import { Nav } from '@/app/nav';
import type { PageName, PageParams } from '@/app/pages';
import { TextPipe, t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import { type UserUnit, isTemporaryTenant } from '@/modules/user/records';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Where managers look after the people of their condominium and what links them to its units. */
@Component({
  selector: 'user-index-page',
  imports: [Fab, ListPage, TextPipe],
  templateUrl: './users.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserIndexPage {
  protected readonly tabs = [
    {
      value: 'active',
      label: t('common.active'),
      params: { full_profile: true, with_units: true },
    },
    { value: 'inactive', label: t('modules.user.index.segment.inactive'), api: 'user_unit/inactive' },
  ];
  protected readonly tab = signal<string | undefined>('active');
  protected readonly searchTerm = signal('');

  protected readonly config: ListConfig<UserUnit> = {
    dividedBy: 'division',
    dividedByLabel: 'division',
    item: {
      avatar: 'photo',
      title: 'name',
      subtitle: homeOf,
      description: describe,
      iconRight: 'more',
      textWrap: true,
    },
  };

  protected readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly userProvider = inject(UserProvider);

  protected async showActions(row: UserUnit) {
    const open = () => this.nav.modal('user-unit-view', { user_unit: row.user ?? row });
    if (!this.session.portal()?.permissions?.portal_manage_user_unit) return void open();
    await this.pageProvider.showActions(joinTexts([row.name, homeOf(row)]), [
      { text: t('common.open'), icon: 'open', run: open },
      {
        text: t('modules.user.transfer.title'),
        icon: 'swap-horizontal',
        run: () => this.openForm('user-transfer', { user: row }),
      },
      {
        text: t('modules.user.update.title'),
        icon: 'create',
        run: () => this.openForm('user-update', { id_user: row.id_user }),
      },
      row.activation_end
        ? { text: t('modules.user.index.activate'), icon: 'arrow-undo', run: () => this.activate(row) }
        : {
            text: t('modules.user.index.inactivate'),
            icon: 'remove',
            role: 'destructive',
            run: () => this.inactivate(row),
          },
    ]);
  }

  /** Opens a page that may change what the list shows. */
  protected async openForm<N extends PageName>(name: N, params?: PageParams<N>) {
    await this.nav.modal(name, params).closed;
    void this.nav.reload();
  }

  private async activate(row: UserUnit) {
    // Who was only about to leave stays in the list.
    const isActive = this.tab() === 'active';
    if (isTemporaryTenant(row.responsibility)) {
      const now = await this.nav.modal('active-temporary', { user: row }).closed;
      return this.nav.reload(now && row, isActive ? now : undefined);
    }
    if (!(await this.pageProvider.confirm({ title: row.name, message: t('modules.user.index.activate_question') })))
      return;
    const now = isActive ? { ...row, activation_end: null } : undefined;
    const accepted = await this.userProvider.activeUser(row.id_user_unit, () =>
      this.refresh(t('modules.user.update.active_user_confirm'), row, now),
    );
    if (!accepted) await this.nav.reload();
  }

  private async inactivate(row: UserUnit) {
    const question = { title: row.name, message: t('modules.user.index.inactivate_question'), danger: true };
    if (!(await this.pageProvider.confirm(question))) return;
    const accepted = await this.userProvider.inactiveUser(row.id_user_unit, () =>
      this.refresh(t('modules.user.update.inactive_user_confirm'), row),
    );
    // The platform may have done it although its answer got lost.
    if (!accepted) await this.nav.reload();
  }

  /** Without what it is now the row has gone: the person is in the other list. */
  private refresh(news: string, row: UserUnit, now?: UserUnit) {
    void this.nav.reload(row, now);
    return this.pageProvider.showToast(news, { duration: 2000 });
  }
}

const homeOf = ({ unit: name, division }: UserUnit) => unitLabel({ name, division });

/** Whom to call in an emergency, and since and until when the person lives there. */
function describe({ user, activation_start, activation_end }: UserUnit) {
  const numbers = user?.phones
    ?.filter(({ type, number }) => type === 'emergency' && number)
    .map(({ number }) => number);
  const emergency = !!numbers?.length && `${numbers.join(' ')} (${t('modules.user.index.emergency')})`;
  const since = activation_start && `${t('modules.user.index.entry')} ${formatDate(activation_start)}`;
  const until = activation_end && `${t('modules.user.index.exit')} ${formatDate(activation_end)}`;
  return joinTexts([emergency, since, until], '\n');
}

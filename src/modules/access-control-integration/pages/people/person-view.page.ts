import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { type Tab, Tabs } from '@/components/tabs/tabs.component';
import type { UserInfo, UserUnit } from '@/modules/user/records';

type View = `access-control-integration-compatibilization-${'user' | 'user-unit'}-view`;

/**
 * Somebody of the portal, and what the access-control system opens for them: the owner of an account, whose accesses can
 * be reported too, or under the other name of the page who is responsible for a unit.
 */
@Component({
  selector: 'access-control-integration-person-view',
  imports: [Header, Tabs],
  template: `
    <q-header [title]="person().name" />
    <q-tabs [tabs]="tabs()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PersonViewPage {
  /** The person, given in one of these two ways. */
  readonly user = input<UserInfo>();
  readonly user_unit = input<UserUnit>();

  protected readonly person = computed((): UserInfo => this.user() ?? this.user_unit()!);
  protected readonly tabs = computed((): Tab[] => {
    const page = this.nav.name as View;
    const user_unit = this.user_unit();
    const params = { user: this.person(), user_unit };
    const report = {
      title: t('modules.access-control-integration.person.report'),
      page: 'access-control-integration-compatibilization-user-view-access-report' as const,
      params,
    };
    return [
      { title: t('modules.user.view.title'), page: `${page}-detail`, params },
      { title: t('modules.access-control-integration.person.access'), page: `${page}-access`, params },
      ...(user_unit ? [] : [report]),
    ];
  });

  private readonly nav = inject(Nav);
}

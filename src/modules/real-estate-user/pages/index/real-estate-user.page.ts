import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import type { RealEstateProperty, UserRealEstate } from '@/modules/real-estate-user/records';
import { path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The properties that somebody lets or rents: the signed-in user, unless another is given. */
@Component({
  selector: 'real-estate-user-index-page',
  imports: [ListPage, TextPipe],
  template: `
    <q-list-page
      [api]="api()"
      [title]="title()"
      [config]="config"
      [empty]="'modules.real-estate-user.index.empty' | t"
      (itemsAction)="open($event.row)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class RealEstateUserPage {
  readonly userRealEstate = input<UserRealEstate>();

  protected readonly title = computed(() => {
    const name = this.userRealEstate()?.user.name;
    return t('modules.real-estate-user.index.title') + (name ? `: ${name}` : '');
  });
  protected readonly api = computed(() => {
    const user = this.userRealEstate()?.user ?? this.session.user();
    return user && path`real_estate/property/${user.id_user}`;
  });

  protected readonly config: ListConfig<RealEstateProperty> = {
    item: {
      iconLeft: 'home',
      title: ({ property }) => property?.address,
      subtitle: ({ property }) =>
        joinTexts([property?.neighborhood, joinTexts([property?.city, property?.state], '/')]),
      badgeRight: ({ profile }) =>
        profile === 'tenant' || profile === 'renter' ? t(`modules.real-estate-user.profiles.${profile}`) : null,
      badgeClass: ({ profile }) => (profile === 'tenant' ? 'badge-green' : 'badge-orange'),
      textWrap: true,
    },
  };

  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);

  protected open(userProperty: RealEstateProperty) {
    if (userProperty.profile === 'tenant') this.nav.modal('real-estate-user-tenant', { userProperty });
    else if (userProperty.profile === 'renter')
      this.nav.modal('real-estate-user-renter', { userRealEstate: this.userRealEstate() });
    else void this.nav.open(`real-estate-user-${userProperty.profile}`);
  }
}

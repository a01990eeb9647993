import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '../../../../app/nav';
import { TextPipe, t } from '../../../../app/texts';
import { Header } from '../../../../components/header/header.component';
import { InfiniteScroll } from '../../../../components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig } from '../../../../components/list/list.component';
import { Refresher } from '../../../../components/refresher/refresher.component';
import { SessionProvider } from '../../../../providers/session.provider';
import type { RealEstateProperty, UserRealEstate } from '../../records';

/** The properties that somebody lets or rents: the signed-in user, unless another is given. */
@Component({
  selector: 'real-estate-user-index-page',
  imports: [Header, InfiniteScroll, IonContent, List, Refresher, TextPipe],
  template: `
    <q-header [title]="title()" />
    <ion-content>
      <q-refresher />
      <q-infinite-scroll [api]="api()" [(rows)]="data" [empty]="'modules.real-estate-user.index.empty' | t">
        <q-list [data]="data()" [config]="config" (itemsAction)="open($event.row)" />
      </q-infinite-scroll>
    </ion-content>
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
    const user = this.userRealEstate()?.user ?? this.session.current()?.user;
    return user && `real_estate/property/${user.id_user}`;
  });
  protected readonly data = signal<RealEstateProperty[]>([]);

  protected readonly config: ListConfig<RealEstateProperty> = {
    item: {
      iconLeft: 'home',
      title: ({ property }) => property.address,
      subtitle: ({ property: { neighborhood, city, state } }) => `${neighborhood} - ${city}/${state}`,
      badgeRight: ({ profile }) => t(`modules.real-estate-user.profiles.${profile}`),
      badgeClass: ({ profile }) => (profile === 'tenant' ? 'badge-green' : 'badge-orange'),
      textWrap: true,
    },
  };

  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);

  protected open(userProperty: RealEstateProperty) {
    if (userProperty.profile === 'tenant') this.nav.modal('real-estate-user-tenant', { userProperty });
    else this.nav.modal('real-estate-user-renter', { userRealEstate: this.userRealEstate() });
  }
}

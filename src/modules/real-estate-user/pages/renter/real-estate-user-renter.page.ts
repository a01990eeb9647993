import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '../../../../app/nav';
import { TextPipe } from '../../../../app/texts';
import { Header } from '../../../../components/header/header.component';
import { InfiniteScroll } from '../../../../components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig } from '../../../../components/list/list.component';
import { Refresher } from '../../../../components/refresher/refresher.component';
import { SessionProvider } from '../../../../providers/session.provider';
import type { RealEstateExtract, UserRealEstate } from '../../records';

/** An owner's monthly statements, each for all the properties that the owner lets. */
@Component({
  selector: 'real-estate-user-renter-page',
  imports: [Header, InfiniteScroll, IonContent, List, Refresher, TextPipe],
  template: `
    <q-header [title]="'modules.real-estate-user.renter.title' | t" />
    <ion-content>
      <q-refresher />
      <q-infinite-scroll [api]="api()" [(rows)]="data" [empty]="'modules.real-estate-user.renter.empty' | t">
        <q-list [data]="data()" [config]="config" (itemsAction)="open($event.row)" />
      </q-infinite-scroll>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class RealEstateUserRenterPage {
  readonly userRealEstate = input<UserRealEstate>();

  protected readonly api = computed(() => {
    const user = this.userRealEstate()?.user ?? this.session.current()?.user;
    return user && `real_estate/extract/${user.id_user}`;
  });
  protected readonly data = signal<RealEstateExtract[]>([]);

  protected readonly config: ListConfig<RealEstateExtract> = {
    item: { iconLeft: 'document', title: ({ ref_month, ref_year }) => `${ref_month}/${ref_year}` },
  };

  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);

  protected open(extract: RealEstateExtract) {
    this.nav.modal('real-estate-user-extract-view', { extract });
  }
}

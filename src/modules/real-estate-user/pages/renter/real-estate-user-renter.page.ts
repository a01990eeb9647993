import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import { type RealEstateExtract, type UserRealEstate, monthOf } from '@/modules/real-estate-user/records';
import { path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** An owner's monthly statements, each for all the properties that the owner lets. */
@Component({
  selector: 'real-estate-user-renter-page',
  imports: [ListPage, TextPipe],
  template: `
    <q-list-page
      [api]="api()"
      [title]="'modules.real-estate-user.renter.title' | t"
      [config]="config"
      [empty]="'modules.real-estate-user.renter.empty' | t"
      (itemsAction)="open($event.row)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class RealEstateUserRenterPage {
  readonly userRealEstate = input<UserRealEstate>();

  protected readonly api = computed(() => {
    const user = this.userRealEstate()?.user ?? this.session.user();
    return user && path`real_estate/extract/${user.id_user}`;
  });

  protected readonly config: ListConfig<RealEstateExtract> = {
    item: { iconLeft: 'document', title: monthOf },
  };

  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);

  protected open(extract: RealEstateExtract) {
    this.nav.modal('real-estate-user-extract-view', { extract });
  }
}

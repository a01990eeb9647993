import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { formatDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { isStaff } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import { type Package, type PackageType, receiverOf } from '@/modules/package/records';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The user's letters and parcels, at the gate or in the smart locker. */
@Component({
  selector: 'package-index-page',
  imports: [ListPage, TextPipe],
  template: `
    <q-list-page
      api="package/todeliver"
      [title]="title()"
      [params]="params()"
      [tabs]="tabs"
      [(search)]="search"
      [config]="config"
      [empty]="'modules.package.index.empty' | t"
      (itemsAction)="view($event.row)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PackageIndexPage {
  readonly type = input<PackageType>('package');
  /** "split_modules" where parcels at the gate and in the locker have lists of their own. */
  readonly view_mode = input<string>();

  protected readonly title = computed(() => t(`common.pages.${this.type()}`));
  protected readonly search = signal('');
  protected readonly params = computed(() => {
    const source = this.type() === 'package' ? 'sistema' : 'integracao';
    return { name: this.search(), source: this.view_mode() === 'split_modules' ? source : '' };
  });
  protected readonly tabs = [
    { value: 'toDeliver', label: t('modules.package.tab_to_deliver') },
    { value: 'delivered', label: t('modules.package.tab_delivered'), api: 'package/delivered' },
  ];
  protected readonly config: ListConfig<Package> = {
    item: {
      iconLeft: 'mail',
      title: 'sender',
      subtitle: ({ created_at, delivered_at }) =>
        delivered_at
          ? `${t('modules.package.common.delivered_at')}: ${formatDate(delivered_at)}`
          : created_at && `${t('modules.package.common.created_at')}: ${formatDate(created_at)}`,
      description: 'name',
      extra: row => (isStaff(this.session.portal()) ? receiverOf(row) : ''),
      textWrap: true,
    },
  };

  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);

  constructor() {
    const appReview = inject(AppReviewProvider);
    appReview.addPoint(5);
    appReview.display();
  }

  protected async view(row: Package) {
    const isPickedUp = await this.nav.modal('package-view', { package: row, type: this.type() }).closed;
    // After a vain try too: somebody else may have picked it up first.
    if (isPickedUp !== undefined) await this.nav.reload(isPickedUp ? row : undefined);
  }
}

import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { Nav } from '@/app/nav';
import { PageProvider } from '@/providers/page.provider';

/**
 * Pull to refresh, directly inside a page's `<ion-content>`. The page's lists load anew by themselves; what else the
 * page shows is loaded by `refresh`: `<q-refresher [refresh]="load" />`.
 */
@Component({
  selector: 'q-refresher',
  imports: [IonRefresher, IonRefresherContent],
  template: `
    <ion-refresher slot="fixed" (ionRefresh)="pulled($event.target)">
      <ion-refresher-content />
    </ion-refresher>
  `,
  styles: ':host { display: contents }',
  host: { slot: 'fixed' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Refresher {
  /** Loads the rest of the page. The sign of work stays until its promise settles. */
  readonly refresh = input<() => unknown>();

  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);

  protected async pulled(refresher: HTMLIonRefresherElement) {
    this.pageProvider.reloadInfiniteScroll(this.nav.element);
    try {
      await this.refresh()?.();
    } finally {
      await refresher.complete();
    }
  }
}

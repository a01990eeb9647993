import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { Nav } from '@/app/nav';

/**
 * Pull to refresh, directly inside a page's `<ion-content>`. The page's lists and what it has from `load` come anew by
 * themselves; what else the page shows is fetched by `refresh`: `<q-refresher [refresh]="fetch" />`.
 */
@Component({
  selector: 'q-refresher',
  imports: [IonRefresher, IonRefresherContent],
  template: `
    @defer (on timer(1s)) {
      <ion-refresher slot="fixed" (ionRefresh)="pulled($event.target)">
        <ion-refresher-content />
      </ion-refresher>
    } @error {
      <!-- Nobody has asked for it yet. -->
    }
  `,
  styles: ':host { display: contents }',
  host: { slot: 'fixed' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Refresher {
  /** Fetches the rest of the page. The sign of work stays until its promise settles. */
  readonly refresh = input<() => unknown>();

  private readonly nav = inject(Nav);

  protected async pulled(refresher: HTMLIonRefresherElement) {
    try {
      await Promise.all([...[...this.nav.loads].map(load => load()), this.refresh()?.()]);
    } finally {
      await refresher.complete();
    }
  }
}

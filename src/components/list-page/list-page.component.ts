import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { t } from '@/app/texts';
import { Header } from '../header/header.component';
import { InfiniteScroll } from '../infinite-scroll/infinite-scroll.component';
import { List, type ListConfig, type ListTap } from '../list/list.component';
import { Refresher } from '../refresher/refresher.component';

export type { ListConfig } from '../list/list.component';

/**
 * A whole page that lists records of the platform. With `[(search)]` its header has a search bar. `<ion-buttons
 * slot="end">` inside go into the title bar, an `<ion-toolbar>` below it, an `<ion-fab>` over the rows.
 *
 *     template: `
 *       <q-list-page
 *         api="provider-contract"
 *         [title]="'modules.contract.index.title' | t"
 *         [params]="{ name: search() }"
 *         [(search)]="search"
 *         [config]="config"
 *         (itemsAction)="open($event.row)"
 *       />
 *     `
 *
 *     readonly search = signal('');
 *     readonly config: ListConfig<Contract> = { item: { title: 'name', description: row => formatDate(row.end) } };
 *
 * To have several rows chosen, the configuration says which are `ticked`, a tap changes that, and a button in the title
 * bar closes the page with them.
 *
 * A list with more to it is put together from the same components that this one consists of.
 */
@Component({
  selector: 'q-list-page',
  imports: [Header, InfiniteScroll, IonContent, List, Refresher],
  template: `
    <q-header [title]="title()" [result]="result()" [(search)]="search">
      <ng-content select="ion-buttons" />
      <ng-content select="ion-toolbar" ngProjectAs="ion-toolbar" />
    </q-header>
    <ion-content>
      <q-refresher />
      <q-infinite-scroll
        [api]="api()"
        [params]="params()"
        [(rows)]="rows"
        [search]="search() ?? ''"
        [empty]="empty()"
        [emptyIcon]="emptyIcon()"
        [emptySearch]="emptySearch()"
      >
        <q-list [data]="rows()" [config]="config()" [picker]="picker()" (itemsAction)="itemsAction.emit($event)" />
      </q-infinite-scroll>
      <ng-content select="ion-fab" />
    </ion-content>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListPage<T extends object> {
  readonly title = input.required<string>();
  readonly api = input.required<string | null | undefined>();
  readonly params = input<object>();
  readonly search = model<string>();
  readonly config = input.required<ListConfig<T>>();
  readonly empty = input(t('common.empty'));
  readonly emptyIcon = input('happy');
  readonly emptySearch = input(t('common.empty_search'));
  /** Hands the tapped row back to the page's opener: the page passes its input `list-mode-selector` on. */
  readonly picker = input<unknown>(false);
  readonly itemsAction = output<ListTap<T>>();
  /** What the page hands back when the user leaves it by the button at the title. */
  readonly result = input<unknown>();
  /** All rows loaded so far, for a page that reads or changes them. */
  readonly rows = model<T[]>([]);
}

import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Subject } from 'rxjs';
import { t } from '@/app/texts';
import { Header } from '../header/header.component';
import { InfiniteScroll } from '../infinite-scroll/infinite-scroll.component';
import type { Value } from '../list/list-config';
import { List, type ListConfig, type ListTap } from '../list/list.component';
import { Refresher } from '../refresher/refresher.component';
import { type Part, Segment } from '../segment/segment.component';

export type { ListConfig } from '../list/list.component';

export interface ListTab extends Part<string> {
  /** What differs from the page's own path and parameters. */
  api?: string;
  params?: object;
}

/**
 * A whole page that lists records of the platform. With `[(search)]` its header has a search bar. `<ion-buttons
 * slot="end">` inside go into the title bar, an `<ion-toolbar>` below it, a `<q-fab>` over the rows. `tabs` stand for
 * several lists of one kind.
 *
 *     template: `
 *       <q-list-page
 *         api="provider-contract"
 *         [title]="'common.pages.contract' | t"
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
 * To have several rows chosen, the configuration says which are `ticked`, a tap changes that, and `confirm` closes the
 * page with them.
 *
 * A list with more to it is put together from the same components that this one consists of.
 */
@Component({
  selector: 'q-list-page',
  imports: [Header, InfiniteScroll, IonContent, IonToolbar, List, Refresher, Segment],
  template: `
    <q-header [title]="title()" [result]="result()" [confirm]="confirm()" [(search)]="search">
      <ng-content select="ion-buttons" />
      <ng-content select="ion-toolbar" ngProjectAs="ion-toolbar" />
      @if (tabs(); as tabs) {
        <ion-toolbar>
          <q-segment [parts]="tabs" [value]="shown().value" (valueChange)="tab.set($event)" />
        </ion-toolbar>
      }
    </q-header>
    <ion-content>
      <q-refresher />
      @for (list of [shown()]; track list.value) {
        <q-infinite-scroll
          [api]="list.api ?? api()"
          [params]="list.params"
          [(rows)]="rows"
          [search]="search() ?? ''"
          [empty]="empty()"
          [emptyIcon]="emptyIcon()"
          [shows]="drawn().length > 0"
        >
          <q-list
            [data]="drawn()"
            [config]="config()"
            [picker]="picker()"
            [tappable]="taps.observed && tappable()"
            (itemsAction)="taps.next($event)"
          />
        </q-infinite-scroll>
      }
      <ng-content select="q-fab" />
    </ion-content>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListPage<T extends object> {
  readonly title = input.required<string>();
  readonly api = input.required<string | null | undefined>();
  readonly params = input<object>();
  /** Several lists in one page. Each loads its own rows when it is chosen, with the page's search. */
  readonly tabs = input<ListTab[]>();
  readonly tab = model<string>();
  readonly search = model<string>();
  readonly config = input.required<ListConfig<T>>();
  readonly empty = input(t('common.empty'));
  readonly emptyIcon = input('happy');
  /** Hands the tapped row back to the page's opener: the page passes its input `list-mode-selector` on. */
  readonly picker = input<unknown>(false);
  /** Which rows can be tapped where the page listens. */
  readonly tappable = input<Value<T, boolean>>(true);
  protected readonly taps = new Subject<ListTap<T>>();
  readonly itemsAction = outputFromObservable(this.taps);
  /** What the page hands back when the user leaves it. */
  readonly result = input<unknown>();
  /** What it hands back when the user confirms a choice, which has a button then. */
  readonly confirm = input<unknown>();
  /** All rows loaded so far, for a page that reads or changes them. */
  readonly rows = model<T[]>([]);

  /** What stands for a row, where one belongs to several groups: a copy for each of them, or nothing. */
  readonly split = input((row: T): T[] => [row]);

  protected readonly drawn = computed(() => this.rows().flatMap(row => this.split()(row)));
  protected readonly shown = computed(() => {
    const tab = this.tabs()?.find(({ value }) => value === this.tab()) ?? this.tabs()?.[0];
    return {
      value: '',
      api: undefined,
      ...tab,
      params: tab?.params ? { ...this.params(), ...tab.params } : this.params(),
    };
  });
}

import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Loaded } from '@/app/load';
import { t } from '@/app/texts';
import { Empty } from '../empty/empty.component';
import { Header } from '../header/header.component';
import { Pending } from '../pending/pending.component';

/**
 * A whole page whose rows are all at hand: it shows them, in lists that go inside, and searches them by itself. Most
 * pages of the kind have something chosen, and `confirm` hands that back. An `<ion-toolbar>` inside goes below the title.
 *
 *     template: `
 *       <q-search-page [title]="'common.select' | t" [(search)]="search" [found]="!!found().length">
 *         <q-list [data]="found()" [config]="config" (itemsAction)="nav.close($event.row)" />
 *       </q-search-page>
 *     `
 *
 *     readonly search = signal('');
 *     readonly found = computed(() => searchIn(this.people(), this.search(), ({ name }) => name));
 */
@Component({
  selector: 'q-search-page',
  imports: [Empty, Header, IonContent, Pending],
  template: `
    <q-header [title]="title()" [result]="result()" [confirm]="confirm()" [(search)]="search">
      <ng-content select="ion-toolbar" ngProjectAs="ion-toolbar" />
    </q-header>
    <ion-content>
      <ng-content />
      @if (!found()) {
        @if (search() && (!of() || of()?.value())) {
          <q-empty [search]="search()!" />
        } @else if (of(); as loaded) {
          <q-pending [of]="loaded" [empty]="empty()" />
        } @else {
          <q-empty icon="happy" [text]="empty()" />
        }
      }
    </ion-content>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchPage {
  readonly title = input.required<string>();
  /** Without it the page has no search. */
  readonly search = model<string>();
  /** Whether there is anything to show, or the search has left anything. */
  readonly found = input.required<boolean>();
  readonly empty = input(t('common.empty'));
  /** What the rows come from, when the page loads them. */
  readonly of = input<Loaded<unknown>>();
  /** What the page hands back when the user leaves it by the button at the title, and when the user confirms a choice. */
  readonly result = input<unknown>();
  readonly confirm = input<unknown>();
}

import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavStack } from '@/app/navigation';
import type { PageName } from '@/app/pages';
import { Segment } from '../segment/segment.component';

export interface Tab {
  title: string;
  page: PageName;
  params?: object;
}

/**
 * Pages side by side, for below a page's `<q-header>`: a tap on a title or a swipe changes between them. A page is made
 * when it is first shown, stays, and hears when it is shown and left. Tabs may come and go meanwhile.
 *
 * The pages show no title of their own here, and what they open lies above the tabs.
 */
@Component({
  selector: 'q-tabs',
  imports: [IonHeader, IonToolbar, NavStack, Segment],
  template: `
    <ion-header>
      <ion-toolbar>
        <q-segment [parts]="titles()" [value]="selected()?.page" (valueChange)="select($event)" />
      </ion-toolbar>
    </ion-header>
    <div class="panels" #panels (scroll)="follow()">
      @for (tab of tabs(); track tab.page) {
        <section role="tabpanel" [attr.aria-label]="tab.title" [attr.inert]="tab === selected() ? null : ''">
          @if (opened().includes(tab.page)) {
            <ion-nav embedded [page]="tab.page" [params]="tab.params" [active]="tab === selected()" />
          }
        </section>
      }
    </div>
  `,
  styleUrl: './tabs.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Tabs {
  readonly tabs = input.required<Tab[]>();

  protected readonly titles = computed(() => this.tabs().map(({ page, title }) => ({ value: page, label: title })));
  protected readonly selected = linkedSignal<Tab[], Tab | undefined>({
    source: this.tabs,
    computation: (tabs, last) => tabs.find(({ page }) => page === last?.value?.page) ?? tabs[0],
  });
  /** The pages that have been shown, as long as their tabs are there. */
  protected readonly opened = linkedSignal<{ tabs: Tab[]; selected?: Tab }, string[]>({
    source: () => ({ tabs: this.tabs(), selected: this.selected() }),
    computation: ({ tabs, selected }, last) =>
      tabs.filter(tab => tab === selected || last?.value.includes(tab.page)).map(({ page }) => page),
  });

  private readonly panels = viewChild.required<ElementRef<HTMLElement>>('panels');

  constructor() {
    afterRenderEffect(() => {
      const { nativeElement: panels } = this.panels();
      const index = this.tabs().findIndex(tab => tab === this.selected());
      if (this.shownIndex() !== index) panels.scrollTo({ left: index * panels.clientWidth });
    });
  }

  protected select(page?: PageName) {
    const tab = this.tabs().find(tab => tab.page === page);
    if (tab) this.selected.set(tab);
  }

  /** Selects the page that a swipe has brought more than halfway into view. */
  protected follow() {
    const tab = this.tabs()[this.shownIndex()];
    if (tab) this.selected.set(tab);
  }

  private shownIndex() {
    const { scrollLeft, clientWidth } = this.panels().nativeElement;
    return Math.round(scrollLeft / clientWidth);
  }
}

import {
  ChangeDetectionStrategy,
  Component,
  Injector,
  afterNextRender,
  inject,
  signal,
  viewChildren,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabButton } from '@ionic/angular/ion-tab-button';
import { NavStack, Navigation, PageLoader } from '@/app/navigation';
import { TextPipe } from '@/app/texts';
import { SessionProvider } from '@/providers/session.provider';
import { type Tab, tabsOf } from './tabs';

/** The app's root page: the home page and the portal's main modules, each in a tab with a stack of its own. */
@Component({
  selector: 'tab-page',
  imports: [IonIcon, IonLabel, IonTabBar, IonTabButton, NavStack, TextPipe],
  template: `
    <div class="stacks">
      @for (tab of opened(); track tab) {
        <ion-nav [page]="tab.page" [active]="tab === selected()" />
      }
    </div>
    <ion-tab-bar [style.--count]="tabs.length">
      @for (tab of tabs; track tab) {
        <ion-tab-button [tab]="tab.page" [selected]="tab === selected()" (ionTabButtonClick)="select(tab)">
          <ion-icon aria-hidden="true" [name]="tab.icon" />
          <ion-label>{{ tab.title | t }}</ion-label>
        </ion-tab-button>
      }
    </ion-tab-bar>
  `,
  styles: `
    /* The bar keeps clear of the screen's edge for all pages above it. */
    .stacks {
      --ion-safe-area-bottom: 0px;
      position: relative;
      flex: 1;
    }
    ion-tab-button {
      --padding-start: 0;
      --padding-end: 0;
      min-width: 0;
    }
    /* All names fit, however many there are. */
    ion-label {
      font-size: clamp(9px, 100vw / var(--count) / 5.8, 12px);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class TabPage {
  private readonly injector = inject(Injector);
  private readonly navigation = inject(Navigation);
  private readonly loader = inject(PageLoader);

  protected readonly tabs = tabsOf(inject(SessionProvider).portal());
  private readonly first = this.tabs[0]!;
  protected readonly selected = signal(this.first);
  /** A tab's page is made when the tab is first selected, and stays. */
  protected readonly opened = signal([this.first]);

  /** The tab that the user has asked for last. */
  private wanted = this.first;

  private readonly stacks = viewChildren(NavStack);

  ionViewDidEnter() {
    this.loader.preload('menu-selection', ...this.tabs.map(({ page }) => page));
  }

  /** The way out of the app leads through the first tab. */
  ionBack() {
    const left = this.selected() !== this.first;
    this.wanted = this.first;
    this.selected.set(this.first);
    // What had the focus is hidden then: without this a screen reader would lose its place.
    if (left) afterNextRender(() => this.focusTitle(), { injector: this.injector });
    return left;
  }

  private async focusTitle() {
    const title = (await this.navigation.shownPage())?.nav.element.querySelector('ion-title');
    // It can have the focus from the end of its page's transition on: the user may have changed tabs before.
    title?.setAttribute('tabindex', '-1');
    title?.focus();
  }

  protected async select(tab: Tab) {
    if (tab.showcase) return void this.navigation.modal(tab.page);
    this.wanted = tab;
    if (tab === this.selected()) {
      await this.stacks().at(this.opened().indexOf(tab))?.backToRoot();
    } else if ((await this.loader.load(tab.page)) && tab === this.wanted) {
      this.opened.update(opened => (opened.includes(tab) ? opened : [...opened, tab]));
      this.selected.set(tab);
    }
  }
}

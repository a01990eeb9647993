import { ChangeDetectionStrategy, Component, EventEmitter, Output, inject, input, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { PageProvider } from '@/providers/page.provider';
import { SearchBar } from './search-bar.component';

/**
 * The top of every page: its title and the way out of it. Buttons go inside, in `<ion-buttons slot="end">`; a second bar
 * below the title goes into an `<ion-toolbar>`. With `[(search)]` it has a button that opens a search bar.
 */
@Component({
  selector: 'q-header',
  imports: [IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar, SearchBar, TextPipe],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (nav.exit(); as exit) {
          <ion-buttons slot="start">
            <ion-button (click)="leave()" [attr.aria-label]="(exit === 'back' ? 'common.back' : 'common.close') | t">
              <ion-icon slot="icon-only" [name]="exit === 'back' ? 'arrow-back' : 'close'" />
            </ion-button>
          </ion-buttons>
        }
        <ion-title role="heading" aria-level="1">
          @if (titleAction.observed) {
            <button type="button" (click)="titleAction.emit()">
              @if (titleIcon(); as icon) {
                <ion-icon aria-hidden="true" [name]="icon" />
              }
              <div class="lines">
                <span>{{ title() }}</span>
                @if (note(); as note) {
                  <small>({{ note }})</small>
                }
              </div>
              <ion-icon name="chevron-down" aria-hidden="true" />
            </button>
          } @else {
            <div>
              <span>{{ title() }}</span>
              @if (count() !== undefined) {
                ({{ count() }})
              }
            </div>
          }
        </ion-title>
        @if (search() !== undefined) {
          <ion-buttons slot="end">
            <ion-button
              [color]="search() ? 'primary' : undefined"
              [attr.aria-label]="'common.search' | t"
              [attr.aria-expanded]="searching()"
              (click)="toggleSearch()"
            >
              <ion-icon slot="icon-only" name="search" />
            </ion-button>
          </ion-buttons>
        }
        <ng-content />
        @if (confirm() !== undefined) {
          <ion-buttons slot="end">
            <ion-button [attr.aria-label]="'common.confirm' | t" (click)="nav.close(confirm())">
              <ion-icon slot="icon-only" name="checkmark" />
            </ion-button>
          </ion-buttons>
        }
      </ion-toolbar>
      @defer (when searching()) {
        @if (searching() && search() !== undefined) {
          <q-search-bar [(text)]="search" />
        }
      }
      <ng-content select="ion-toolbar" />
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
    /* Among tabs the page has its title there. */
    :host-context(ion-nav[embedded]) ion-toolbar:first-child,
    :host-context(ion-nav[embedded]) ion-header:not(:has(> :nth-child(2))) {
      display: none;
    }
    /* Names of portals are long. */
    ion-title:has(button) {
      padding-inline: 8px;
    }
    ion-title:first-child:not(:has(~ [slot='start'])) {
      padding-inline-start: 20px;
    }
    @media (width < 360px) {
      ion-title {
        padding-inline: 8px;
      }
    }
    ion-title :is(button, div) {
      display: flex;
      align-items: center;
      gap: 6px;
    }
    /* What is chosen stands below its name where it has no room beside it. */
    ion-title .lines {
      flex-wrap: wrap;
      gap: 0 6px;
      line-height: 1.2;
    }
    .lines:has(small) {
      font-size: min(1rem, 5.6vw);
    }
    small {
      font-weight: 400;
    }
    ion-title button {
      max-width: 100%;
      min-height: 44px;
      color: inherit;
      font: inherit;
      letter-spacing: inherit;
      background: none;
    }
    span {
      display: -webkit-box;
      overflow: hidden;
      line-height: 1.2;
      text-align: start;
      white-space: normal;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
    }
    button ion-icon {
      flex: none;
      font-size: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Header {
  readonly title = input.required<string>();
  /** How many there are of what the title names. */
  readonly count = input<number>();
  /** A tap on the title. Where the page listens, an arrow beside the title says that there is more. */
  @Output() readonly titleAction = new EventEmitter<void>();
  /** Where the title can be tapped, an icon before it, and after it what else the tap has chosen. */
  readonly titleIcon = input<string>();
  readonly note = input('');
  /** What the user searches, half a moment after the last key. Closing the bar keeps it. */
  readonly search = model<string>();

  /** What the page hands back when the user leaves it by the button, or by the phone's. */
  readonly result = input<unknown>();
  /** What it hands back when the user confirms a choice, which has a button then. */
  readonly confirm = input<unknown>();

  /** Whether the search bar is open. */
  readonly searching = model(false);

  protected readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);

  constructor() {
    this.nav.result = this.result;
  }

  protected async toggleSearch(): Promise<void> {
    try {
      // The template itself would ask for it once only, and after a failure never again.
      await import('./search-bar.component');
      this.searching.update(searching => !searching);
    } catch (error) {
      await this.pageProvider.showError(error);
    }
  }

  protected leave(): void {
    if (!this.nav.back()) void this.nav.close(this.result());
  }
}

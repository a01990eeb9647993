import { ChangeDetectionStrategy, Component, afterNextRender, model, viewChild } from '@angular/core';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TextPipe, t } from '@/app/texts';

/** The search field below a page's title, ready to type in. */
@Component({
  selector: 'q-search-bar',
  imports: [IonSearchbar, IonToolbar, TextPipe],
  template: `
    <ion-toolbar>
      <ion-searchbar
        #bar
        inputmode="search"
        enterkeyhint="search"
        [debounce]="750"
        [placeholder]="'common.search' | t"
        [value]="text()"
        (ionInput)="text.set($event.detail.value ?? '')"
        (ionChange)="text.set($event.detail.value ?? '')"
      />
    </ion-toolbar>
  `,
  styles: `
    :host {
      display: contents;
    }
    ion-searchbar {
      --border-radius: 12px;
      --box-shadow: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchBar {
  readonly text = model<string>();
  private readonly bar = viewChild.required<IonSearchbar>('bar');

  constructor() {
    afterNextRender(async () => {
      const field = await this.bar().getInputElement();
      // Ionic's own labels are English.
      field.ariaLabel = t('common.search');
      field.parentElement?.querySelector('.searchbar-clear-button')?.setAttribute('aria-label', t('common.clean'));
      field.focus();
    });
  }
}

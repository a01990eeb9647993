import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IconPipe } from '@/app/icons';
import { TextPipe } from '@/app/texts';

/**
 * What a page shows in place of rows: an icon, a line of text and, inside the element, what the user can do about it. Of a
 * `search` without a result it names the term: the search goes on when its bar is closed.
 */
@Component({
  selector: 'q-empty',
  imports: [IconPipe, IonIcon, TextPipe],
  template: `
    <ion-icon aria-hidden="true" [name]="(search() ? 'search' : icon()) | icon" />
    @if (search() || text()) {
      <p>{{ search() ? ('common.empty_search' | t: { search: search() }) : text() }}</p>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      padding: 18vh 40px 40px;
      color: var(--ink-soft);
      line-height: 1.45;
      text-align: center;
      text-wrap: balance;
    }
    /* Among other parts of a page it takes no more room than it needs. */
    :host-context(q-section) {
      padding-top: 16px;
    }
    ion-icon {
      font-size: 72px;
      opacity: 0.45;
    }
    p {
      margin: 16px 0;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Empty {
  readonly icon = input('alert');
  readonly text = input('');
  readonly search = input('');
}

import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IconPipe } from '@/app/icons';

/**
 * A part of a page under a heading with an icon: `<q-section icon="car" title="Veículos">…</q-section>`. Without a title
 * it has no heading.
 */
@Component({
  selector: 'q-section',
  imports: [IconPipe, IonIcon],
  template: `
    @if (title()) {
      <h2><ion-icon aria-hidden="true" [name]="icon() | icon" />{{ title() }}</h2>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
    }
    h2 {
      display: flex;
      align-items: center;
      gap: 8px;
      margin: 24px 16px 12px;
      font-size: 1.05rem;
      font-weight: 650;
      overflow-wrap: anywhere;
    }
    /* A padded page has the margin already. */
    :host-context(.ion-padding) h2 {
      margin-inline: 4px;
    }
    ion-icon {
      flex: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Section {
  readonly icon = input.required<string>();
  readonly title = input.required<string>();
}

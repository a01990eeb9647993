import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { joinTexts } from '@/app/format';
import { TextPipe } from '@/app/texts';
import { SessionProvider } from '@/providers/session.provider';

/**
 * Heads the pages of an integration: names the portal that they work on, with a line below it. `help` are the steps of a
 * page that needs explaining, which open at a tap.
 */
@Component({
  selector: 'q-portal-label',
  imports: [IonIcon, TextPipe],
  template: `
    @if (portal(); as portal) {
      <h2><ion-icon name="home" aria-hidden="true" />{{ portal }}</h2>
      @if (label()) {
        <p>{{ label() }}</p>
      }
      @if (help()?.length) {
        <details>
          <summary><ion-icon name="help-circle" aria-hidden="true" />{{ 'common.pages.faq' | t }}</summary>
          <ul>
            @for (line of help(); track $index) {
              <li>{{ line }}</li>
            }
          </ul>
        </details>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      margin: 16px;
      color: var(--ink-soft);
      font-size: 0.9rem;
      line-height: 1.45;
    }
    h2,
    summary {
      display: flex;
      align-items: center;
      gap: 8px;
    }
    h2 {
      margin: 0;
      color: var(--ink);
      font-size: 1.05rem;
      font-weight: 650;
    }
    p {
      margin: 8px 0 0;
    }
    ion-icon {
      flex: none;
      font-size: 20px;
    }
    summary {
      width: fit-content;
      min-height: 44px;
      color: var(--primary-ink);
      font-weight: 600;
      cursor: pointer;
    }
    ul {
      margin: 0;
      padding-inline-start: 28px;
    }
    li + li {
      margin-top: 6px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortalLabel {
  readonly label = input<string>();
  readonly help = input<string[]>();

  protected readonly portal = computed(() => {
    const { id_portal, name } = this.session.portal() ?? {};
    return joinTexts([id_portal, name]);
  });
  private readonly session = inject(SessionProvider);
}

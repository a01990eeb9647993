import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  booleanAttribute,
  inject,
  input,
  signal,
} from '@angular/core';
import { FormGroupDirective } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TextPipe } from '@/app/texts';
import { PageProvider, type SendButton as Button } from '@/providers/page.provider';
import { showProblem } from '../item-group/show-problem';

/**
 * The button that sends the form around it. `PageProvider` locks it while it works and says in it what it does. While it is
 * `disabled` it looks pale, and a tap on it shows what is missing.
 */
@Component({
  selector: 'q-send-button',
  imports: [IonButton, IonIcon, TextPipe],
  template: `
    <ion-button type="submit" expand="block" [color]="color()" [disabled]="!!label()">
      @if (icon(); as icon) {
        <ion-icon slot="start" [name]="icon" aria-hidden="true" />
      }
      {{ label() || labelOriginal() || ('common.send' | t) }}
    </ion-button>
  `,
  styles: `
    ion-button {
      margin-inline: 0;
    }
    :host([aria-disabled]) ion-button {
      opacity: 0.5;
    }
  `,
  host: { '[attr.aria-disabled]': 'disabled() || null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SendButton implements Button {
  readonly color = input('secondary');
  readonly icon = input<string>();
  /** "Enviar" unless the page says otherwise. */
  readonly labelOriginal = input<string>();
  readonly disabled = input(false, { transform: booleanAttribute });

  /** What the button is waiting for, while it is locked. */
  protected readonly label = signal('');

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly pageProvider = inject(PageProvider);
  private readonly form = inject(FormGroupDirective, { optional: true });

  constructor() {
    const element = this.element;
    const listening = new AbortController();
    // Before the page hears of it: a press, and Enter, which sends the form without one.
    const options = { capture: true, signal: listening.signal };
    element.addEventListener('click', () => this.send(), options);
    afterNextRender(() => element.closest('form')?.addEventListener('submit', event => this.submitted(event), options));
    inject(DestroyRef).onDestroy(() => {
      listening.abort();
      if (this.pageProvider.currentSendButton === this) this.pageProvider.currentSendButton = undefined;
    });
  }

  /** From now on this is the button that is locked while something is sent. */
  send(): void {
    this.pageProvider.currentSendButton = this;
  }

  lock(label: string): void {
    this.label.set(label);
  }

  unlock(): void {
    this.label.set('');
  }

  private submitted(event: Event) {
    const pressed = this.pageProvider.currentSendButton;
    // Enter sends the form without pressing a button: the first one stands for it.
    if (!(pressed instanceof SendButton && pressed.form === this.form)) this.send();
    else if (pressed !== this) return;
    // A second tap may come before the button looks locked.
    if (this.disabled() || this.label()) {
      event.preventDefault();
      event.stopImmediatePropagation();
      this.pageProvider.currentSendButton = undefined;
    }
    if (this.label()) return;
    this.form?.form.markAllAsDirty();
    this.form?.form.markAllAsTouched();
    afterNextRender({ read: () => showProblem(this.element.closest('form')) }, { injector: this.injector });
  }
}

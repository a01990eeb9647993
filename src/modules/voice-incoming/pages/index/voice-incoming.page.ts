import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { CallButton } from '@/modules/voice-incoming/call-button.component';
import { TwilioProvider } from '@/modules/voice-incoming/twilio.provider';
import { PageProvider } from '@/providers/page.provider';

/** Somebody at the gate calls. */
@Component({
  selector: 'voice-incoming-index-page',
  imports: [CallButton, IonContent, IonIcon, TextPipe],
  template: `
    <ion-content>
      <div class="call">
        <h1>{{ from() || ('modules.voice-incoming.title' | t) }}</h1>
        <ion-icon aria-hidden="true" name="call-outline" />
        <p role="status">{{ 'modules.voice-incoming.ringing' | t }}</p>
        <button qCall class="end" (click)="twilio.refuse(call_token())">
          {{ 'common.refuse' | t }}
        </button>
        <button qCall class="accept" [disabled]="accepting()" (click)="accept()">
          {{ 'modules.voice-incoming.accept' | t }}
        </button>
      </div>
    </ion-content>
  `,
  styleUrl: './voice-incoming.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class VoiceIncomingIndexPage {
  /** Which call it is, as a notification has named it. */
  readonly call_token = input<string>();
  readonly from = input<string>();

  protected readonly twilio = inject(TwilioProvider);
  protected readonly accepting = signal(false);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);

  constructor() {
    const close = () => this.nav.close();
    this.twilio.ringing.add(close);
    // Whoever leaves by the phone's back button refuses too.
    inject(DestroyRef).onDestroy(() => this.twilio.ringing.delete(close) && this.twilio.refuse(this.call_token()));
  }

  /** Nothing keeps the user from answering, not even what says that the app is busy. */
  ionViewWillEnter(): void {
    this.nav.element.closest('ion-modal')?.style.setProperty('z-index', '100000');
  }

  protected async accept() {
    this.accepting.set(true);
    try {
      await this.twilio.answer(this.call_token());
    } catch (error) {
      await this.twilio.stopRinging();
      await this.pageProvider.showError(error);
    }
  }
}

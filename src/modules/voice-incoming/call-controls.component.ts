import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { isNative } from '@/app/device';
import { TextPipe } from '@/app/texts';
import { CallButton } from './call-button.component';
import { type Call, TwilioProvider } from './twilio.provider';

/** What the user can do during a call from the gate. */
@Component({
  selector: 'q-call-controls',
  imports: [CallButton, TextPipe],
  template: `
    <button qCall class="end" (click)="twilio.hangUp(); hungUp.emit()">
      {{ 'modules.voice-incoming.hang_up' | t }}
    </button>
    <button qCall icon="mic-off" [attr.aria-pressed]="call().muted()" (click)="twilio.toggleMute(call())">
      {{ 'modules.voice-incoming.mute' | t }}
    </button>
    @if (hasSpeaker) {
      <button qCall icon="volume-high" [attr.aria-pressed]="call().speaker()" (click)="twilio.toggleSpeaker(call())">
        {{ 'modules.voice-incoming.speaker' | t }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: space-evenly;
      padding: 12px 0 calc(12px + var(--ion-safe-area-bottom, 0px));
      background: var(--surface);
      border-top: 1px solid var(--line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallControls {
  readonly call = input.required<Call>();
  /** The user has hung up. */
  readonly hungUp = output();

  protected readonly twilio = inject(TwilioProvider);
  protected readonly hasSpeaker = isNative;
}

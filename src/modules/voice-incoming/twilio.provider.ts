import { Injectable, inject, signal } from '@angular/core';
import { platform } from '@/app/device';
import { Navigation } from '@/app/navigation';
import { UserError, t } from '@/app/texts';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type CallInfo, hasVoiceClient, voiceClient } from './voice-client';

/** A call from the gate, from the moment in which it is answered. */
export class Call {
  readonly speaker = signal(false);
  readonly muted;

  constructor(muted = false) {
    this.muted = signal(muted);
  }
}

/** The calls from the gate: there is one at a time. */
@Injectable({ providedIn: 'root' })
export class TwilioProvider {
  /** The call that is on. */
  readonly call = signal<Call | undefined>(undefined);
  /** What closes the pages of a call that rings: each adds itself here. */
  readonly ringing = new Set<() => Promise<void>>();

  private readonly navigation = inject(Navigation);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly appReview = inject(AppReviewProvider);
  private listening = false;

  constructor() {
    this.session.onEnd(async () => {
      if (!hasVoiceClient()) return;
      this.hangUp();
      await voiceClient.unregister();
    });
  }

  /** Has the phone ring for the user with this token. */
  async initialize(token: string): Promise<void> {
    if (!hasVoiceClient()) return;
    const isCurrent = this.session.watch();
    await this.listen();
    if (!isCurrent()) return;
    await voiceClient.initialize({ token });
    if (platform === 'android') await voiceClient.requestPermissions({ permissions: ['microphone'] });
  }

  /** Answers the call that rings, and opens its page. An error to show when that can't be done. */
  async answer(call_token?: string): Promise<void> {
    if (!hasVoiceClient()) throw new UserError(t('modules.voice-incoming.unavailable'));
    await voiceClient.acceptCallInvite({ call_token }).catch((cause: unknown) => {
      throw new UserError(t('modules.voice-incoming.ended'), { cause });
    });
    // Another call may have been on.
    if (this.call()) return this.stopRinging();
    if (this.ringing.size) return this.connect();
    // The user has refused it meanwhile.
    await voiceClient.disconnect().catch(console.warn);
  }

  /** Tells the gate that nobody will answer. */
  refuse(call_token?: string): void {
    if (hasVoiceClient()) voiceClient.rejectCallInvite({ call_token }).catch(console.warn);
    void this.stopRinging();
  }

  hangUp(): void {
    if (!this.call()) return;
    voiceClient.disconnect().catch(console.warn);
    this.end();
  }

  toggleMute({ muted }: Call): void {
    muted.update(muted => !muted);
    (muted() ? voiceClient.muteCall() : voiceClient.unmuteCall()).catch(console.warn);
  }

  toggleSpeaker({ speaker }: Call): void {
    speaker.update(speaker => !speaker);
    voiceClient.setSpeaker({ mode: speaker() ? 'on' : 'off' }).catch(console.warn);
  }

  private async listen() {
    if (this.listening) return;
    this.listening = true;
    await voiceClient.addListener('callDidConnect', call => void this.connect(call));
    await voiceClient.addListener('callDidDisconnect', () => this.end());
    if (platform !== 'android') return;
    await voiceClient.addListener('callInviteReceived', ({ from }) => {
      // A notification may have been faster.
      if (!this.ringing.size) this.navigation.openModal('voice-incoming', { from }, { cssClass: 'modal-fullscreen' });
    });
    // A call that was answered while the app slept opens its page now.
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden) voiceClient.reportConnectedCall().catch(console.warn);
    });
  }

  /** The client tells of a call more than once: only the first time opens the page. */
  private async connect({ isMuted }: CallInfo = {}) {
    if (this.call()) return;
    const call = new Call(isMuted);
    this.call.set(call);
    this.appReview.paused = true;
    await this.stopRinging();
    if (this.call() !== call) return;
    // What says that the app is busy would lie over the page, where nobody could hang up: it goes below.
    const busy = document.querySelectorAll('ion-loading');
    for (const { style } of busy) style.zIndex = `${20_000 + (Number(style.zIndex) % 20_000)}`;
    const params = { inVoiceConnection: true };
    await (busy.length ? this.navigation.modal('camera', params).shown : this.navigation.push('camera', params));
  }

  private end() {
    // Without a call that was on, it is the one that rings.
    if (!this.call()) return void this.stopRinging();
    this.call.set(undefined);
    this.appReview.paused = false;
    void this.pageProvider.showToast(t('modules.voice-incoming.finished'));
  }

  /** Closes the pages of the call that rings. */
  async stopRinging(): Promise<void> {
    const pages = [...this.ringing];
    this.ringing.clear();
    await Promise.all(pages.map(close => close()));
  }
}

import { Injectable, computed, inject, signal } from '@angular/core';
import { platform } from '@/app/device';
import { homePage } from '@/app/home-page';
import { Layers, Navigation } from '@/app/navigation';
import { isSameId } from '@/app/same-id';
import { UserError, t } from '@/app/texts';
import { hasUnsent } from '@/app/unsent';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { PageProvider, getErrorMessage, isSessionRefused } from '@/providers/page.provider';
import { PortalProvider } from '@/providers/portal.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type CallInfo, hasVoiceClient, voiceClient } from './voice-client';

/** What the page of a call opens with. */
const PAGE = { inVoiceConnection: true };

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

  /** The portal whose gate calls, if a notification has told. */
  private readonly gate = signal<number | undefined>(undefined);
  /** Whether the gate that calls is that of another portal: its cameras and doors are not those of the present one. */
  readonly isElsewhere = computed(() => !!this.gate() && !isSameId(this.gate(), this.session.idPortal()));

  private readonly layers = inject(Layers);
  private readonly navigation = inject(Navigation);
  private readonly pageProvider = inject(PageProvider);
  private readonly portalProvider = inject(PortalProvider);
  private readonly session = inject(SessionProvider);
  private readonly appReview = inject(AppReviewProvider);
  private listening = false;
  /** The call's page gives way to another one of the same call. */
  private isMoving = false;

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

  /** A notification tells of a call, maybe after the phone's client has. */
  ring(call_token?: string, id_portal?: number): void {
    if (id_portal) this.gate.set(id_portal);
    if (!this.call()) this.showCall({ call_token });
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

  /** The user leaves the page of the call. */
  leave(): void {
    if (!this.isMoving) this.hangUp();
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
    await voiceClient.addListener('callInviteReceived', ({ from }) => this.showCall({ from }));
    // A call that was answered while the app slept opens its page now.
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden) voiceClient.reportConnectedCall().catch(console.warn);
    });
  }

  /** The phone's client and a notification tell of the same call: the first opens its page. */
  private showCall(params: object) {
    if (!this.ringing.size) this.navigation.openModal('voice-incoming', params, { cssClass: 'modal-fullscreen' });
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
    await (busy.length ? this.navigation.modal('camera', PAGE).shown : this.navigation.push('camera', PAGE));
    await this.goToGate(call);
  }

  /** Changes to the portal of the gate during the call, unless the user would lose something: then the portal stays. */
  private async goToGate(call: Call) {
    if (!this.isElsewhere() || hasUnsent()) return;
    try {
      const portal = await this.portalProvider.enter(this.gate()!);
      // Whoever has hung up meanwhile does something else by now.
      if (this.call() !== call) return;
      await this.session.registerPortal(portal);
      this.isMoving = true;
      await this.layers.root.setPages([{ name: homePage(portal) }, { name: 'camera', params: PAGE }]);
    } catch (error) {
      // Nothing lies over the buttons of the call.
      if (isSessionRefused(error)) await this.pageProvider.showError(error);
      else if (this.call() === call) await this.pageProvider.showToast(getErrorMessage(error));
    } finally {
      this.isMoving = false;
    }
  }

  private end() {
    // Without a call that was on, it is the one that rings.
    if (!this.call()) return void this.stopRinging();
    this.call.set(undefined);
    this.gate.set(undefined);
    this.appReview.paused = false;
    void this.pageProvider.showToast(t('modules.voice-incoming.finished'));
  }

  /** Closes the pages of the call that rings. */
  async stopRinging(): Promise<void> {
    const pages = [...this.ringing];
    this.ringing.clear();
    if (!this.call()) this.gate.set(undefined);
    await Promise.all(pages.map(close => close()));
  }
}

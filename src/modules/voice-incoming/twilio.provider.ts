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

/** How long after a call has begun its notification may come, in milliseconds. */
const LATE = 30_000;

/** A call from the gate. */
export class Call {
  readonly speaker = signal(false);
  readonly muted = signal(false);
  /** The portal whose gate it is, once a notification has told. */
  readonly gate = signal<number | undefined>(undefined);
  readonly began = Date.now();
  /** The phone's client has told that it rings. */
  invited = false;
  /** Another one has rung beside it: the client doesn't say which of them ends. */
  interrupted = false;
}

/** The calls from the gate: there is one at a time. */
@Injectable({ providedIn: 'root' })
export class TwilioProvider {
  /** The call that is on. */
  readonly call = signal<Call | undefined>(undefined);
  /** What closes the pages of a call that rings: each adds itself here. */
  readonly ringing = new Set<() => Promise<void>>();

  /** Whether the call that is on comes from another portal: its cameras and doors are not those of the present one. */
  readonly isElsewhere = computed(() => {
    const gate = this.call()?.gate();
    return !!gate && !isSameId(gate, this.session.idPortal());
  });

  private readonly layers = inject(Layers);
  private readonly navigation = inject(Navigation);
  private readonly pageProvider = inject(PageProvider);
  private readonly portalProvider = inject(PortalProvider);
  private readonly session = inject(SessionProvider);
  private readonly appReview = inject(AppReviewProvider);
  private listening = false;
  /** The call that rings. */
  private next?: Call;
  /** The call that was answered during another one: the client may end that first, and then tell of this one. */
  private answered?: Call;
  /** The client has told of a call since it was last asked. */
  private goesOn = false;
  /** The pages of the last call that rang are closing. */
  private closing?: Promise<unknown>;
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

  /** A notification tells of a call: of the one that is on, if that is new and none has told of it yet. */
  ring(call_token?: string, id_portal?: number): void {
    const on = this.next ? undefined : this.call();
    const isLate = !!on && !on.gate() && Date.now() < on.began + LATE;
    const call = isLate ? on : (this.next ??= new Call());
    if (id_portal && !call.gate()) call.gate.set(id_portal);
    if (!isLate) this.showCall({ call_token });
  }

  /** Answers the call that rings, and opens its page. An error to show when that can't be done. */
  async answer(call_token?: string): Promise<void> {
    if (!hasVoiceClient()) throw new UserError(t('modules.voice-incoming.unavailable'));
    const { next } = this;
    if (this.call()) this.answered = next;
    await voiceClient.acceptCallInvite({ call_token }).catch((cause: unknown) => {
      this.answered = undefined;
      throw new UserError(t('modules.voice-incoming.ended'), { cause });
    });
    const on = this.call();
    // The page of a call that was on goes on with this one.
    if (on) {
      // The client has told first that it is connected.
      if (!next || on === next) return;
      await this.stopRinging();
      on.gate.set(next.gate());
      on.muted.set(false);
      return this.goToGate(on);
    }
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
    await voiceClient.addListener('callDidDisconnect', () => void this.disconnect());
    if (platform !== 'android') return;
    await voiceClient.addListener('callInviteReceived', ({ from }) => {
      if (this.next?.invited) this.next.interrupted = true;
      this.showCall({ from }).invited = true;
    });
    // A call that was answered while the app slept opens its page now.
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden) voiceClient.reportConnectedCall().catch(console.warn);
    });
  }

  /** The phone's client and a notification tell of the same call: the first opens its page. */
  private showCall(params: object): Call {
    this.next ??= new Call();
    const on = this.call();
    if (on) on.interrupted = true;
    if (!this.ringing.size) this.navigation.openModal('voice-incoming', params, { cssClass: 'modal-fullscreen' });
    return this.next;
  }

  /** One of two calls may go on: the client then tells of it once more. */
  private async disconnect() {
    if (this.call()?.interrupted) {
      this.goesOn = false;
      await voiceClient.reportConnectedCall().catch(console.warn);
      if (this.goesOn) return this.stopRinging();
    }
    this.end();
  }

  /** The client tells of a call more than once: only the first time opens the page. */
  private async connect({ isMuted }: CallInfo = {}) {
    this.goesOn = true;
    const { answered } = this;
    this.answered = undefined;
    if (this.call()) return;
    const call = this.next ?? answered ?? new Call();
    call.muted.set(!!isMuted);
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
    const gate = call.gate();
    if (this.call() !== call || !gate || !this.isElsewhere() || hasUnsent()) return;
    try {
      const portal = await this.portalProvider.enter(gate);
      // Whoever has hung up meanwhile does something else by now, or speaks with another gate.
      if (this.call() !== call || call.gate() !== gate) return;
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
    this.appReview.paused = false;
    void this.pageProvider.showToast(t('modules.voice-incoming.finished'));
  }

  /** Closes the pages of the call that rings. */
  async stopRinging(): Promise<void> {
    const pages = [...this.ringing];
    this.ringing.clear();
    this.next = undefined;
    if (pages.length) this.closing = Promise.all(pages.map(close => close()));
    await this.closing;
  }
}

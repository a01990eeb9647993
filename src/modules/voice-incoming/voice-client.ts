import { Capacitor, type PermissionState, type PluginListenerHandle, registerPlugin } from '@capacitor/core';

/** What the client tells of a call. */
export interface CallInfo {
  /** Who calls. */
  from?: string;
  isMuted?: boolean;
}

/**
 * The phone's own client for calls from the gate. Its native side is the client's: see the README. On an iPhone the
 * system itself asks whether to answer.
 */
interface VoicePlugin {
  requestPermissions(options: { permissions: ['microphone'] }): Promise<{ microphone: PermissionState }>;
  /** Has the phone ring for the user to whom the token belongs. */
  initialize(options: { token: string }): Promise<void>;
  /** Has it ring no more. */
  unregister(): Promise<void>;
  /** Answers the call that rings; a notification has named it by its token. Rejects when nobody calls any more. */
  acceptCallInvite(options: { call_token?: string }): Promise<void>;
  rejectCallInvite(options: { call_token?: string }): Promise<void>;
  muteCall(): Promise<void>;
  unmuteCall(): Promise<void>;
  setSpeaker(options: { mode: 'on' | 'off' }): Promise<void>;
  disconnect(): Promise<void>;
  /** Has the client tell once more of a call that is on, before it resolves. */
  reportConnectedCall(): Promise<void>;
  /** On Android: somebody calls. */
  addListener(event: 'callInviteReceived', listener: (call: CallInfo) => void): Promise<PluginListenerHandle>;
  addListener(event: 'callDidConnect', listener: (call: CallInfo) => void): Promise<PluginListenerHandle>;
  /** The call is over, or nobody has answered it. */
  addListener(event: 'callDidDisconnect', listener: () => void): Promise<PluginListenerHandle>;
}

const NAME = 'Twilio';

export const voiceClient = registerPlugin<VoicePlugin>(NAME);

export const hasVoiceClient = () => Capacitor.isPluginAvailable(NAME);

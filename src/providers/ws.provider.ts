import { Injectable, type OnDestroy } from '@angular/core';
import { environment } from '@/app/environment';
import type { User } from '@/app/records';
import { cutMarks } from './cut-marks';

export interface RealtimeMessage {
  event: string;
  data?: unknown;
}

/**
 * The client of the realtime gateway. Each page has one of its own, with its own socket: the page lists it in its
 * `providers`, replaces the hooks that it needs and connects. The socket closes with the page.
 */
@Injectable()
export class WsProvider implements OnDestroy {
  channels: string[] = [];
  isUserAuthorized = false;

  onMessage: (message: RealtimeMessage) => void = () => undefined;
  /** `again` tells a connection that was lost and came back: the page has missed what happened in between. */
  onUserAuthorized: (again: boolean) => void = () => undefined;
  onUserUnauthorized: () => void = () => undefined;
  onAfterSubscribeAndAuthorized: () => void = () => undefined;

  private socket?: WebSocket;
  private reconnection?: ReturnType<typeof setTimeout>;
  private authorizedBefore = false;

  connect(user: Pick<User, 'token'> | null, channels: string[] = []): void {
    this.close();
    this.authorizedBefore = false;
    if (user?.token) this.open(user.token, channels);
  }

  /** Joins these channels and leaves all others, as soon as the gateway has accepted the user. */
  subscribe(channels: string[], force = false): void {
    if (!force && JSON.stringify(channels) === JSON.stringify(this.channels)) return;
    this.channels = channels;
    if (this.isUserAuthorized) this.send('subscribe', channels);
  }

  getChannelConnections(channel: string): void {
    this.send('get_channel_connections', channel);
  }

  close(): void {
    clearTimeout(this.reconnection);
    const socket = this.socket;
    this.socket = undefined;
    this.isUserAuthorized = false;
    socket?.close();
  }

  ngOnDestroy(): void {
    this.close();
  }

  private open(token: string, channels: string[]) {
    this.channels = channels;
    const socket = (this.socket = new WebSocket(new URL(environment.realtime, location.origin.replace(/^http/, 'ws'))));
    socket.onopen = () => this.send('auth', token);
    socket.onmessage = ({ data }) => socket === this.socket && this.receive(data as string);
    socket.onclose = () => {
      // A socket that `close` has ended is no longer the current one. A gateway that starts anew ends all of them.
      if (socket !== this.socket) return;
      this.isUserAuthorized = false;
      this.reconnection = setTimeout(() => this.open(token, this.channels), 5000);
    };
  }

  private receive(frame: string) {
    if (frame === 'user-authorized') {
      this.isUserAuthorized = true;
      this.onUserAuthorized(this.authorizedBefore);
      this.authorizedBefore = true;
      this.subscribe(this.channels, true);
      this.onAfterSubscribeAndAuthorized();
    } else if (frame === 'user-unauthorized') {
      this.close();
      this.onUserUnauthorized();
    } else {
      this.onMessage(cutMarks(JSON.parse(frame) as RealtimeMessage));
    }
  }

  private send(action: string, data: unknown) {
    if (this.socket?.readyState === WebSocket.OPEN) this.socket.send(JSON.stringify({ action, data }));
  }
}

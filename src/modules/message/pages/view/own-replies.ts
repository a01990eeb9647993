import { Injectable, type WritableSignal, inject, signal } from '@angular/core';
import { SessionProvider } from '@/providers/session.provider';
import type { OwnReply } from './message-store';

/** The user's replies on their way. They outlive their message's page: one that failed meanwhile can still be sent again. */
@Injectable({ providedIn: 'root' })
export class OwnReplies {
  private readonly byMessage = new Map<string, WritableSignal<OwnReply[]>>();

  constructor() {
    inject(SessionProvider).onEnd(() => this.byMessage.clear());
  }

  of(id_message: number): WritableSignal<OwnReply[]> {
    const key = String(id_message);
    const own = this.byMessage.get(key) ?? signal([]);
    this.byMessage.set(key, own);
    return own;
  }
}

import { Injectable, inject, signal } from '@angular/core';
import dayjs from 'dayjs';
import { toDate } from '@/app/format';
import { inTurn } from '@/app/in-turn';
import { isSameId } from '@/app/same-id';
import { SessionProvider } from '@/providers/session.provider';
import type { Message } from './records';

const KEY = 'opened_messages';
/** How many of them the phone remembers. */
const MOST = 1000;

interface Opened {
  /** What is older than the first look into the inbox counts as read. */
  since: string;
  ids: number[];
}

/** Which messages are new to the user. The platform does not say, so the phone remembers those that were opened on it. */
@Injectable({ providedIn: 'root' })
export class NewMessages {
  private readonly opened = signal<Opened | undefined>(undefined);
  private readonly session = inject(SessionProvider);
  private readonly inTurn = inTurn();

  constructor() {
    this.session.onEnd(() => this.opened.set(undefined));
  }

  has({ id_message, created, is_owner }: Message): boolean {
    const opened = this.opened();
    return (
      !!opened &&
      !is_owner &&
      !!toDate(created)?.isAfter(opened.since) &&
      !opened.ids.some(id => isSameId(id, id_message))
    );
  }

  /** Begins with the inbox, and goes on with each message that is opened. */
  remember(id_message?: number): Promise<void> {
    const isCurrent = this.session.watch();
    return this.inTurn(async () => {
      const { since, ids } = (await this.session.getValue<Opened>(KEY)) ?? { since: dayjs().toISOString(), ids: [] };
      if (!isCurrent()) return;
      const opened = { since, ids: id_message ? [...new Set([id_message, ...ids])].slice(0, MOST) : ids };
      this.opened.set(opened);
      await this.session.setValue(KEY, opened);
    });
  }
}

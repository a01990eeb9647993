import { Injectable } from '@angular/core';

/** The app's events and what they carry. */
export interface Events {
  /** The session record has changed. */
  'Session:update': [];
  /** Rows have been changed in place. */
  'List:reload': [];
}

type Handler<T extends keyof Events> = (...values: Events[T]) => void;

/** The app's one event bus. Handlers run at once, in the order in which they subscribed. */
@Injectable({ providedIn: 'root' })
export class EventProvider {
  private readonly handlers = new Map<keyof Events, Handler<never>[]>();

  publish<T extends keyof Events>(topic: T, ...values: Events[T]): void {
    for (const handler of [...(this.handlers.get(topic) ?? [])]) (handler as Handler<T>)(...values);
  }

  /** Returns the function that unsubscribes this handler again. */
  subscribe<T extends keyof Events>(topic: T, handler: Handler<T>): () => void {
    this.handlers.set(topic, [...(this.handlers.get(topic) ?? []), handler]);
    return () => {
      const handlers = [...(this.handlers.get(topic) ?? [])];
      handlers.splice(handlers.indexOf(handler), 1);
      this.handlers.set(topic, handlers);
    };
  }
}

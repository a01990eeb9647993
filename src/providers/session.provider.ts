import { Injectable, computed, inject, signal } from '@angular/core';
import { inTurn } from '@/app/in-turn';
import { findPage } from '@/app/pages';
import { withWords } from '@/app/portal-words';
import type { Install, Portal, User } from '@/app/records';
import { fromSegment } from '@/app/segments';
import { t } from '@/app/texts';
import { CacheProvider } from './cache.provider';
import { isSame, keepSame } from './keep-same';
import { Store } from './store';

const KEY_SESSION = '__session';
/** Tells the browser's other tabs that the record has changed. */
const KEY_CHANGE = 'session-change';

/** What the app itself remembers for its user. */
export interface AppState {
  insurance: { introSkipped?: boolean; coverages?: unknown[]; requests?: unknown[] };
  appReview: { points?: number; skipped?: Date; rateDate?: Date; rate?: number; sharedToStore?: boolean };
}

/** Who uses the app, and where. There is one, stored whole on the phone. */
export interface Session {
  user?: User;
  /** The portal in which the user works. */
  portal?: Portal;
  /** The installed application through which an integration's page was entered. */
  install?: Install;
  app?: AppState;
  /** The showcases already shown. */
  plg: Record<string, true>;
}

/** The owner of the session record. Reads see every write that was asked for before them; writes follow one another. */
@Injectable({ providedIn: 'root' })
export class SessionProvider {
  private readonly shown = signal<Session | null>(null);
  /** The record as last read or written, for templates. Null when nobody is signed in. */
  readonly current = this.shown.asReadonly();
  readonly user = computed(() => this.current()?.user);
  /** The portal in which the user works. There are users without one. */
  readonly portal = computed(() => this.current()?.portal);
  readonly idPortal = computed(() => this.portal()?.id_portal);
  /** What the portal calls a home. */
  readonly unitWord = computed(() => this.portal()?.nomenclatures.unit ?? t('common.unit'));

  private readonly store = new Store('quorvi_app');
  private readonly cache = inject(CacheProvider);
  private readonly enders: (() => unknown)[] = [];
  private readonly inTurn = inTurn();
  /** Counts the sessions: those that have ended, and those that took another's place. */
  private sessions = 0;
  private started = false;
  /** The page is loading anew. Now and then browsers crash when they are told so again meanwhile. */
  private leaving = false;

  constructor() {
    const follow = ({ key }: StorageEvent) => void (key === KEY_CHANGE && this.follow());
    void this.read().then(() => addEventListener('storage', follow));
    // A page that the browser has kept for the way back has not heard of any change.
    addEventListener('pageshow', ({ persisted }) => persisted && void this.follow());
  }

  /**
   * Tells after a wait whether the session is still the one that it was before. The user may have signed out meanwhile,
   * and somebody else in:
   *
   *     const isCurrent = this.session.watch();
   *     const answer = await question();
   *     if (!isCurrent()) return;
   *     await this.session.registerPortal(portal);
   */
  watch(): () => boolean {
    const asked = this.sessions;
    return () => asked === this.sessions;
  }

  /** The stored record. Null when nobody is signed in, whatever else the app has stored. */
  async getSession(): Promise<Session | null> {
    const session = await this.read();
    return session?.user ? session : null;
  }

  async getUser(): Promise<User | null> {
    return (await this.read())?.user ?? null;
  }

  async getToken(): Promise<string | null> {
    return (await this.getUser())?.token ?? null;
  }

  async getAppToken(): Promise<string | null> {
    return (await this.getUser())?.app_token ?? null;
  }

  async getPortal(): Promise<Portal | null> {
    return (await this.read())?.portal ?? null;
  }

  async getApp(): Promise<AppState> {
    return (await this.read())?.app ?? freshApp();
  }

  /** Adds what the given user holds to the stored one; with `replace`, starts a new record that holds only this user. */
  registerUser(user: User, replace = false): Promise<void> {
    if (replace) this.sessions++;
    return this.write(session =>
      replace || !session ? { plg: {}, user } : { ...session, user: { ...session.user, ...user } },
    );
  }

  /** Changes what the app remembers: `registerApp(app => ({ ...app, insurance }))`. */
  registerApp(change: (app: AppState) => AppState): Promise<void> {
    return this.write(session => ({ plg: {}, ...session, app: change(session?.app ?? freshApp()) }));
  }

  async registerProductLedGrowth(key: string): Promise<void> {
    await this.write(session => ({ ...session, plg: { ...session?.plg, [key]: true } }));
  }

  async registerInstall(install: Install): Promise<Install> {
    await this.update({ install });
    return install;
  }

  /** Makes it the portal in which the user works. */
  async registerPortal(portal: Portal): Promise<Portal> {
    await this.update({ portal });
    return portal;
  }

  async registerAppToken(app_token: string): Promise<void> {
    await this.write(session => (session?.user ? { ...session, user: { ...session.user, app_token } } : session));
  }

  /** Stores a part of the record. Without a signed-in user there is nothing to add it to. */
  update(part: Partial<Session>): Promise<void> {
    return this.write(session => (session?.user ? { ...session, ...part } : session));
  }

  /** Takes over what the platform has answered for a session, as far as that session is still the current one. */
  refresh(asked: Session, { user, portal }: Pick<Session, 'user' | 'portal'>): Promise<void> {
    return this.write(session => {
      if (!user || session?.user?.token !== asked.user?.token) return null;
      const samePortal = session?.portal?.id_portal === asked.portal?.id_portal;
      return {
        plg: {},
        ...session,
        user: { ...session?.user, ...keepChanges(user, session?.user, asked.user) },
        ...(portal?.id_portal && samePortal && { portal: keepChanges(portal, session?.portal, asked.portal) }),
      };
    });
  }

  /** Ends the session on this phone: the record, whatever the app's store holds besides, and the stored answers. */
  async clearSession(): Promise<void> {
    await this.end();
    await this.inTurn(async () => {
      await Promise.all([this.store.clear(), this.cache.clear()]);
      this.publish(null);
    });
  }

  /** Has a feature end what it keeps for the user whenever the session ends. */
  onEnd(end: () => unknown): void {
    this.enders.push(end);
  }

  /** A value of the app's store besides the record. */
  getValue<T>(key: string): Promise<T | undefined> {
    return this.inTurn(() => this.store.get<T>(key));
  }

  setValue(key: string, value: unknown): Promise<void> {
    return this.inTurn(() => this.store.set(key, value));
  }

  private async end() {
    this.sessions++;
    const ended = this.enders.map(async end => end()).map(end => end.catch(console.error));
    // A plugin may never answer.
    await Promise.race([Promise.all(ended), new Promise(late => setTimeout(late, 3000))]);
  }

  /** From memory once somebody is signed in: every request of an opening page asks for it. */
  private read() {
    return this.inTurn(async () => this.current() ?? (await this.load()));
  }

  private write(change: (session: Session | null) => Session | null): Promise<void> {
    return this.inTurn(async () => {
      let session: Session | null = null;
      await this.store.update<Session>(KEY_SESSION, (record = null) => {
        const stored = complete(record);
        // Where another tab has changed the user or the portal, this one is about to start anew.
        session = isOther(this.current(), stored) ? null : complete(change(stored));
        return session ?? stored;
      });
      if (session) this.publish(session);
    });
  }

  private async load() {
    // An earlier version of the app may have stored it.
    const stored = complete((await this.store.get<Session>(KEY_SESSION)) ?? null);
    const session = keepSame(this.current(), stored);
    // The first read after the app's start. What other tabs change after it is for `follow` to show.
    if (!this.started) this.show(session);
    this.started = true;
    return session;
  }

  private show(session: Session | null) {
    this.shown.set(session?.user ? session : null);
  }

  private publish(session: Session | null) {
    this.show(keepSame(this.current(), session));
    localStorage.setItem(KEY_CHANGE, String(Math.random()));
  }

  /** Another tab has changed the record. With another user or portal the app starts anew. */
  private async follow() {
    const stored = await this.inTurn(() => this.load());
    const now = stored?.user ? stored : null;
    if (this.leaving) return;
    // This tab's own changes are in both by now: what differs comes from another tab.
    const changed = isOther(this.current(), now);
    // A guest's page shows nothing of the session.
    const isGuest = findPage(fromSegment(location.hash)?.name ?? '')?.guest;
    if (changed && !isGuest) {
      this.leaving = true;
      await this.end();
      history.replaceState(history.state, '', document.baseURI);
      location.reload();
    } else if (now || changed) {
      this.show(now);
    }
  }
}

/** Whether another user or portal stands in one record than in the other. */
const isOther = (one: Session | null, other: Session | null) =>
  one?.user?.token !== other?.user?.token || one?.portal?.id_portal !== other?.portal?.id_portal;

/**
 * The platform writes ids as texts, too, and some portals have no words of their own. In the session ids are numbers, which
 * can be compared as they are, and no word is missing.
 */
function complete(session: Session | null): Session | null {
  if (!session) return null;
  const { user, portal } = session;
  const toNumber = (id: number) => (typeof id === 'string' ? Number(id) : id);
  return {
    ...session,
    ...(user && { user: { ...user, id_user: toNumber(user.id_user) } }),
    ...(portal && { portal: { ...withWords(portal), id_portal: toNumber(portal.id_portal) } }),
  };
}

/** An answer with all that has been changed here since it was asked for. */
function keepChanges<T extends object>(answer: T, now?: T, asked?: T): T {
  const isNewer = ([name, value]: [string, unknown]) => !isSame(value, asked?.[name as keyof T]);
  return { ...answer, ...Object.fromEntries(Object.entries(now ?? {}).filter(isNewer)) };
}

const freshApp = (): AppState => ({ insurance: {}, appReview: {} });

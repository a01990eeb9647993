import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';
import { withWords } from '@/app/portal-words';
import type { Install, Portal, User } from '@/app/records';
import { CacheProvider } from './cache.provider';
import { SessionProvider } from './session.provider';
import { Store } from './store';

const user = { id_user: 7, name: 'Ana Maria Souza', user: 'ana@example.com', token: 'ana' } as User;
const portal = withWords({ id_portal: 1, name: 'Jardim das Acácias' } as Portal);
const install = { uuid: 'porta' } as Install;

describe('SessionProvider', () => {
  let session: SessionProvider;
  let cache: CacheProvider;

  beforeEach(async () => {
    session = TestBed.inject(SessionProvider);
    cache = TestBed.inject(CacheProvider);
    await session.clearSession();
  });

  it('keeps both parts of two writes at once, and a read after them sees them', async () => {
    void session.registerUser(user);
    void session.registerPortal(portal);
    void session.registerInstall(install);
    expect(await session.getSession()).toEqual({ plg: {}, user, portal, install });
  });

  it('adds to the stored user, or starts anew', async () => {
    await session.registerUser(user);
    await session.registerPortal(portal);
    await session.registerUser({ photo: 'nova.png' } as User);
    expect(await session.getUser()).toEqual({ ...user, photo: 'nova.png' });
    expect(session.portal()).toEqual(portal);

    await session.registerUser(user, true);
    expect(await session.getSession()).toEqual({ plg: {}, user });
  });

  it('shows the stored record from the first read after a start', async () => {
    await session.registerUser(user);
    TestBed.resetTestingModule();
    session = TestBed.inject(SessionProvider);
    await session.getPortal();
    expect(session.user()).toEqual(user);
  });

  it('works on with a record that an earlier version of the app has stored, with ids as texts and without words', async () => {
    const stored = { plg: {}, user, portal: { id_portal: '1', name: portal.name } };
    await new Store('quorvi_app').set('__session', stored);
    TestBed.resetTestingModule();
    session = TestBed.inject(SessionProvider);
    await session.getPortal();
    expect(session.portal()).toEqual(portal);
    await session.registerPortal({ ...portal, id_portal: 2 });
    expect(session.idPortal()).toBe(2);
  });

  it('keeps all that a write has not changed the same object', async () => {
    const units = [{ id_unit: 1, name: '101' }];
    await session.registerUser(user);
    await session.registerPortal({ ...portal, units });
    const before = session.portal()!;
    await session.registerUser({ photo: 'nova.png' } as User);
    await session.registerPortal({ ...portal, units: structuredClone(units) });
    expect(session.portal()).toBe(before);
    expect(await session.getPortal()).toBe(before);
    await session.registerPortal({ ...portal, name: 'Outro', units: structuredClone(units) });
    expect(session.portal()).toEqual({ ...portal, name: 'Outro', units });
    expect(session.portal()!.units).toBe(before.units);
  });

  it('makes no session of what arrives without a signed-in user', async () => {
    await session.registerPortal(portal);
    await session.registerProductLedGrowth('camera');
    expect(await session.getSession()).toBeNull();
    expect(await session.getPortal()).toBeNull();
  });

  it('brings nothing back of what another tab has ended', async () => {
    await session.registerUser(user);
    const tab = session;
    TestBed.resetTestingModule();
    session = TestBed.inject(SessionProvider);
    await session.getSession();
    await Promise.all([session.clearSession(), tab.registerProductLedGrowth('camera'), tab.registerPortal(portal)]);
    expect(await session.getSession()).toBeNull();
    // It starts anew once it hears of it.
    expect(tab.user()).toEqual(user);
  });

  it('takes a refresh only for the session that asked for it', async () => {
    await session.registerUser(user);
    const asked = (await session.getSession())!;
    await session.refresh(asked, { user: { ...user, name: 'Ana' }, portal });
    // The platform may have nothing new to say of the portal.
    await session.refresh((await session.getSession())!, { user: { ...user, name: 'Ana' }, portal: {} as Portal });
    expect(await session.getSession()).toMatchObject({ user: { name: 'Ana' }, portal });

    await session.clearSession();
    await session.refresh(asked, { user, portal });
    expect(await session.getSession()).toBeNull();

    await session.registerUser({ ...user, token: 'bruno', name: 'Bruno' });
    await session.refresh(asked, { user, portal });
    expect((await session.getUser())?.name).toBe('Bruno');
  });

  it('keeps what was changed while a refresh was on its way, and its ids as numbers', async () => {
    await session.registerUser(user);
    await session.registerPortal({ ...portal, need_to_complete_profile: true });
    const asked = (await session.getSession())!;
    await session.registerUser({ photo: 'nova.png' } as User);
    await session.registerPortal({ ...portal, need_to_complete_profile: false });
    const ids = { id_user: '7', id_portal: '1' } as unknown as { id_user: number; id_portal: number };
    await session.refresh(asked, {
      user: { ...user, ...ids, photo: 'antiga.png', name: 'Ana' },
      portal: { ...portal, ...ids, need_to_complete_profile: true, name: 'Acácias' },
    });
    expect(session.user()).toMatchObject({ id_user: 7, photo: 'nova.png', name: 'Ana' });
    expect(session.portal()).toMatchObject({ id_portal: 1, need_to_complete_profile: false, name: 'Acácias' });
  });

  it('ends also when a feature fails over its part, and another never answers', async () => {
    await session.registerUser(user);
    const log = vi.spyOn(console, 'error').mockReturnValue();
    const ended = vi.fn();
    session.onEnd(() => new Promise(() => {}));
    session.onEnd(() => {
      throw new Error('no plugin');
    });
    session.onEnd(ended);
    await session.clearSession();
    expect(await session.getSession()).toBeNull();
    expect(ended).toHaveBeenCalledOnce();
    expect(log).toHaveBeenCalledOnce();
  });

  it('leaves nothing of a user behind, not even an answer that comes too late', async () => {
    const ended = vi.fn();
    session.onEnd(ended);
    await session.registerUser(user);
    await cache.set('api:me', { name: 'Ana' }, { group: 'api:me' });
    const late = new Subject<string>();
    cache.getOrInsert('api:message', late, { group: 'api:message' }).subscribe();
    await cache.get('api:message');

    await session.clearSession();
    late.next('só para Ana');

    expect(ended).toHaveBeenCalledOnce();
    expect(session.current()).toBeNull();
    expect(await cache.get('api:me')).toBeNull();
    expect(await cache.get('api:message')).toBeNull();
    const answers: unknown[] = [];
    cache.getOrInsert('api:message', of('fresh'), { group: 'api:message' }).subscribe(answer => answers.push(answer));
    await vi.waitFor(() => expect(answers).toEqual([{ value: 'fresh', stored: false }]));
  });
});

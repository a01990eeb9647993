import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/app/navigation';
import type { Portal, User } from '@/app/records';
import { PageProvider } from './page.provider';
import { PortalProvider } from './portal.provider';
import { type PushPayload, PushProvider } from './push.provider';
import { SessionProvider } from './session.provider';

describe('a notification', () => {
  const navigation = {
    push: vi.fn().mockResolvedValue(true),
    openModal: vi.fn(),
    topPage: vi.fn(),
    setRoot: vi.fn(),
  };
  const portals = { verifyIfActualPortalIsTheSameAndChange: vi.fn() };
  const showError = vi.fn();
  const close = vi.fn();
  const confirm = vi.fn();
  let push: PushProvider;
  let http: HttpTestingController;

  beforeEach(async () => {
    vi.clearAllMocks();
    portals.verifyIfActualPortalIsTheSameAndChange.mockResolvedValue({ id_portal: 3 } as Portal);
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: Navigation, useValue: navigation },
        { provide: PortalProvider, useValue: portals },
        { provide: PageProvider, useValue: { showError, confirm, waiting: () => ({ close }) } },
      ],
    });
    push = TestBed.inject(PushProvider);
    http = TestBed.inject(HttpTestingController);
    await TestBed.inject(SessionProvider).registerUser({ token: 'ana' } as User);
  });

  const receive = (payload: PushPayload | string, foreground = false) => push.receive({ payload }, foreground);

  it.each([
    [
      'opens the page that it names, with what the page takes from it',
      { module: 'message', page: 'package', data: { type: 'smart_locker', view_mode: {}, api: 'me' } },
      [['package', { type: 'smart_locker' }]],
    ],
    ['opens a page that takes nothing', { module: 'user', page: 'users', data: null }, [['users', {}]]],
    ['opens its module’s page for one that acts by itself', { module: 'billing', page: 'CommentModal' }, [['billing']]],
    ['opens its module’s page for what is no name', { module: 'billing', page: ['faq'], id_portal: {} }, [['billing']]],
    ['opens its module’s page', { module: 'billing' }, [['billing']]],
    ['may come as text', '{"module":"document"}', [['document']]],
    ['opens nothing without a module', { page: 'booking' }, []],
    ['opens nothing for an unknown module', { module: 'constructor' }, []],
    ['opens nothing of an unreadable payload', '{', []],
  ] as [string, PushPayload | string, unknown[]][])('%s', async (_, payload, pushed) => {
    await receive(payload);
    expect(navigation.push.mock.calls).toEqual(pushed);
  });

  it('is opened once, and in the foreground only if it asks for it', async () => {
    await receive({ module: 'billing', id: 1 }, true);
    expect(navigation.push).not.toHaveBeenCalled();
    await receive({ module: 'billing', id: 1, open_in_foreground: true }, true);
    await receive({ module: 'billing', id: 1 });
    expect(navigation.push).toHaveBeenCalledOnce();
  });

  it('opens nothing once its user has signed out', async () => {
    await TestBed.inject(SessionProvider).clearSession();
    await receive({ module: 'billing', id_portal: 3 });
    expect(portals.verifyIfActualPortalIsTheSameAndChange).not.toHaveBeenCalled();
    expect(navigation.push).not.toHaveBeenCalled();
  });

  it('goes to its portal first, and nowhere when that fails', async () => {
    await receive({ module: 'billing', id_portal: '3' });
    expect(portals.verifyIfActualPortalIsTheSameAndChange).toHaveBeenCalledWith(3);
    expect(navigation.push).toHaveBeenCalledOnce();

    portals.verifyIfActualPortalIsTheSameAndChange.mockRejectedValue(new Error());
    await receive({ module: 'billing', id_portal: 4 });
    expect(navigation.push).toHaveBeenCalledOnce();
  });

  it('asks before it takes the place of what is open as a modal, and can be opened again after a no', async () => {
    const modal = document.body.appendChild(document.createElement('ion-modal'));
    for (const answer of [false, true]) {
      confirm.mockResolvedValue(answer);
      await receive({ module: 'billing', id: 1, id_portal: 3, open_in_foreground: true }, !answer);
      expect(portals.verifyIfActualPortalIsTheSameAndChange).toHaveBeenCalledTimes(Number(answer));
      expect(navigation.push).toHaveBeenCalledTimes(Number(answer));
    }
    // The portal in which the user is leaves everything where it is.
    await TestBed.inject(SessionProvider).registerPortal({ id_portal: 3 } as Portal);
    await receive({ module: 'billing', id: 2, id_portal: 3 });
    // Nor is a call kept waiting by a question, and it rings where the user is.
    portals.verifyIfActualPortalIsTheSameAndChange.mockClear();
    await receive({ module: 'voice', modal: 'voice-incoming', id: 3, id_portal: 4, open_in_foreground: true }, true);
    modal.remove();
    expect(navigation.openModal).toHaveBeenCalledOnce();
    expect(portals.verifyIfActualPortalIsTheSameAndChange).not.toHaveBeenCalled();
    expect(confirm).toHaveBeenCalledTimes(2);
  });

  it('fetches the record that it is about, and says why when it does not come', async () => {
    const opened = receive({ module: 'message', id_portal: 3, data: { id_message: 12 } });
    const request = await vi.waitFor(() => http.expectOne('/v1/message/12?id_portal=3'));
    request.flush({ id_message: 12 });
    await opened;
    expect(navigation.push).toHaveBeenLastCalledWith('message-view', { message: { id_message: 12 } });

    const missed = receive({ module: 'message', id_portal: 3, data: { id_message: 13 } });
    (await vi.waitFor(() => http.expectOne('/v1/message/13?id_portal=3'))).flush({}, { status: 404, statusText: 'No' });
    await missed;
    expect(navigation.push).toHaveBeenLastCalledWith('messages');
    expect(showError).toHaveBeenCalledOnce();

    navigation.push.mockClear();
    const deleted = receive({ module: 'maintenance', data: { id_maintenance: 14 } });
    (await vi.waitFor(() => http.expectOne('/v1/maintenance/14'))).flush(null, {
      status: 204,
      statusText: 'No Content',
    });
    await deleted;
    expect(navigation.push.mock.calls).toEqual([['home-default']]);
    expect(showError).toHaveBeenCalledTimes(2);

    await TestBed.inject(SessionProvider).registerPortal({ id_portal: 3 } as Portal);
    await receive({ module: 'guest_list', event: 'saved', data: { id_booking: 15 } });
    const listed = receive({ module: 'guest_list', event: 'showed', data: { id_booking: 15 } });
    (await vi.waitFor(() => http.expectOne('/v1/booking/15/book?id_portal=3'))).flush({ id_book: 15 });
    await listed;
    expect(navigation.push).toHaveBeenLastCalledWith('booking-guests', { booking: { id_book: 15 } });

    // Who is reading the message sees the news there.
    navigation.push.mockClear();
    const nav = { name: 'message-view', reload: vi.fn() };
    navigation.topPage.mockResolvedValue({ nav, params: { message: { id_message: 12 } } });
    await receive({ module: 'message', id_portal: 3, data: { id_message: 12 } });
    expect(nav.reload).toHaveBeenCalledOnce();
    expect(navigation.push).not.toHaveBeenCalled();

    // Not behind a modal.
    navigation.topPage.mockResolvedValue({ nav: { name: 'faq' }, params: {} });
    const behind = receive({ module: 'message', id_portal: 3, data: { id_message: 12 } });
    (await vi.waitFor(() => http.expectOne('/v1/message/12?id_portal=3'))).flush({ id_message: 12 });
    await behind;
    expect(navigation.push).toHaveBeenCalledOnce();
  });
});

import { WsProvider } from './ws.provider';

class FakeSocket {
  static readonly OPEN = 1;
  static all: FakeSocket[] = [];
  readyState = 0;
  sent: unknown[] = [];
  onopen!: () => void;
  onmessage!: (event: { data: string }) => void;
  onclose!: () => void;
  close = vi.fn(() => this.onclose());

  constructor() {
    FakeSocket.all.push(this);
  }

  send(text: string) {
    this.sent.push(JSON.parse(text));
  }

  open() {
    this.readyState = 1;
    this.onopen();
  }

  receive(data: string) {
    this.onmessage({ data });
  }
}

describe('WsProvider', () => {
  const last = () => FakeSocket.all.at(-1)!;
  let ws: WsProvider;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubGlobal('WebSocket', FakeSocket);
    FakeSocket.all = [];
    ws = new WsProvider();
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('joins its channels once the gateway has accepted the user', () => {
    ws.connect({ token: 'ana' }, ['meeting:1']);
    last().open();
    ws.subscribe(['meeting:1', 'survey:2']);
    expect(last().sent).toEqual([{ action: 'auth', data: 'ana' }]);
    last().receive('user-authorized');
    ws.subscribe(['meeting:1', 'survey:2']);
    expect(last().sent.slice(1)).toEqual([{ action: 'subscribe', data: ['meeting:1', 'survey:2'] }]);
  });

  it('comes back after a loss, and tells the page that it has missed something', () => {
    const authorized = vi.fn();
    ws.onUserAuthorized = authorized;
    ws.connect({ token: 'ana' }, ['meeting:1']);
    last().open();
    last().receive('user-authorized');
    last().onclose();
    vi.advanceTimersByTime(5000);
    expect(FakeSocket.all).toHaveLength(2);
    last().open();
    last().receive('user-authorized');
    expect(authorized.mock.calls).toEqual([[false], [true]]);
    expect(last().sent.at(-1)).toEqual({ action: 'subscribe', data: ['meeting:1'] });
  });

  it('leaves no socket behind', () => {
    ws.close();
    ws.connect(null);
    expect(FakeSocket.all).toHaveLength(0);

    ws.connect({ token: 'ana' });
    ws.connect({ token: 'ana' });
    expect(FakeSocket.all[0]!.close).toHaveBeenCalled();

    last().onclose();
    ws.close();
    vi.advanceTimersByTime(60_000);
    expect(FakeSocket.all).toHaveLength(2);
  });

  it('tells a refused token from a message, whose letters have no more marks than can be read', () => {
    const refused = (ws.onUserUnauthorized = vi.fn());
    const messages = (ws.onMessage = vi.fn());
    ws.connect({ token: 'old' });
    last().open();
    last().receive(`{"event":"vote_saved","data":{"id":1,"user":"A${'\u0301'.repeat(999)}na"}}`);
    last().receive('user-unauthorized');
    expect(refused).toHaveBeenCalledOnce();
    // The gateway would refuse it again.
    vi.advanceTimersByTime(60_000);
    expect(FakeSocket.all).toHaveLength(1);
    expect(messages.mock.calls).toEqual([[{ event: 'vote_saved', data: { id: 1, user: `A${'\u0301'.repeat(8)}na` } }]]);
  });
});

import { UrlProvider } from './url.provider';

describe('UrlProvider', () => {
  afterEach(() => {
    history.replaceState(null, '', '/');
    sessionStorage.clear();
  });

  it.each([
    ['', {}],
    ['?page=messages&id_portal=12#/x', { page: 'messages', id_portal: '12' }],
    ['?q=a+b%2Bc&q2==5', { q: 'a b+c', q2: '=5' }],
    ['?a=1&a=2&&b', { a: '2', b: '' }],
    ['?ids[]=1&ids[]=2', { ids: ['1', '2'] }],
    ['?f[x]=1', { f: Object.assign([], { x: '1' }) }],
    ['?x[length]=y&x[]=1', { x: ['1'] }],
    ['?token=100%&a=1', { token: '100%', a: '1' }],
  ])('%s', (query, params) => {
    history.replaceState(null, '', `/${query}`);
    expect(new UrlProvider().getParams()).toEqual(params);
  });

  it('takes a list for no token', () => {
    history.replaceState(null, '', '/?token[]=a&token[b]=c');
    expect(new UrlProvider().handsOver).toBe(false);
  });

  it('keeps tokens out of the URL, and for this tab until the session ends', () => {
    history.replaceState('app', '', '/?a=1&token=ana&app_token=porta&id_portal=x#/faq');
    expect(new UrlProvider().handsOver).toBe(true);
    expect([location.href, history.state]).toEqual([expect.stringMatching(/\/\?a=1&id_portal=x#\/faq$/), 'app']);
    // Who is impatient reloads while the token is still being looked at.
    const again = new UrlProvider();
    expect(again.handsOver).toBe(true);
    again.settle();
    const reloaded = new UrlProvider();
    expect(reloaded.handsOver).toBe(false);
    expect(reloaded.getParams()).toEqual({ a: '1', token: 'ana', app_token: 'porta', id_portal: 'x' });
    expect(reloaded.getId('id_portal')).toBeUndefined();
    reloaded.forget();
    expect(new UrlProvider().getParams()).toEqual({});
  });
});

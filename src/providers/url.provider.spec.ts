import { UrlProvider } from './url.provider';

describe('UrlProvider', () => {
  afterEach(() => history.replaceState(null, '', '/'));

  it.each([
    ['', {}],
    ['?page=messages&id_portal=12#/x', { page: 'messages', id_portal: '12' }],
    ['?q=a+b%2Bc&q2==5', { q: 'a b+c', q2: '=5' }],
    ['?a=1&a=2&&b', { a: '2', b: '' }],
    ['?ids[]=1&ids[]=2', { ids: ['1', '2'] }],
    ['?f[x]=1', { f: Object.assign([], { x: '1' }) }],
    ['?token=100%', { token: '100%' }],
  ])('%s', (query, params) => {
    history.replaceState(null, '', `/${query}`);
    expect(new UrlProvider().getParams()).toEqual(params);
  });
});

import { fromSegment, toSegment } from './segments';

describe('the page in the URL fragment', () => {
  it.each([
    ['#/camera-view/7', { name: 'camera-view', params: { id_camera: '7' } }],
    ['#/access-key', { name: 'access-key-user-index', params: {} }],
    ['#guest/access-key/a%20b', { name: 'access-key-guest-index', params: { link: 'a b' } }],
    ['#/guest/access-key/100%', { name: 'access-key-guest-index', params: { link: '100%' } }],
    ['#/guest/access-key/', { name: 'access-key-guest-index', params: {} }],
    ['#/nowhere', undefined],
    ['', undefined],
  ])('%s', (fragment, page) => {
    expect(fromSegment(fragment)).toEqual(page);
  });

  it('carries the parameters of its segment', () => {
    expect(toSegment('camera-view', { id_camera: 7, camera: {} })).toBe('camera-view/7');
  });
});

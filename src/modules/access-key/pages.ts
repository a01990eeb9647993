import type { Page } from '@/app/pages';

const intro = () => import('./pages/intro/enrolment-intro.page');
const readers = () => import('./pages/user/readers/readers.page');
const guest = () => import('./pages/guest/index/guest.page');
const guestFace = () => import('./pages/guest/facial-recognition/guest-facial-recognition.page');
const door = () => import('./pages/selection/access-key-selection.page');

export const accessKeyPages = {
  'pre-facial-recognition': { load: intro, needs: 'modal' },
  'dynamic-qr-code': {
    load: () => import('./pages/dynamic-qr-code/dynamic-qr-code.page'),
  },
  'facial-recognition-capture': { load: guestFace, segment: 'facial-recognition-captuew', needs: 'data', guest: true },
  'guest-facial-recognition-capture': { load: guestFace, segment: 'guest-facial-recognition-captuew', guest: true },
  'access-key-guest-selection': { load: door, segment: 'guest/access-key/selection', needs: 'device', guest: true },
  'qr-code-scan': { load: () => import('./pages/qr-code-scan/qr-code-scan.page') },
  'guest-register': {
    load: () => import('./pages/guest/register/guest-register.page'),
    segment: 'guest/register/:token',
    needs: 'token',
    guest: true,
  },
  'pre-fingerprint': { load: intro, needs: 'modal' },
  'user-fingerprint': { load: readers, portal: true, below: ['access-key-user-index'] },
  'user-fingerprint-capture': {
    load: () => import('./pages/user/fingerprint-capture/user-fingerprint-capture.page'),
    below: ['access-key-user-index', 'user-fingerprint'],
    needs: 'device',
  },
  'user-facial-recognition': {
    load: () => import('./pages/user/facial-recognition/user-facial-recognition.page'),
    portal: true,
    below: ['access-key-user-index'],
  },
  'associate-credentials': {
    load: () => import('./pages/user/associate-credentials/associate-credentials.page'),
    needs: 'id_user',
  },
  'associate-user-tag': {
    load: () => import('./pages/user/associate-user-tag/associate-user-tag.page'),
    needs: 'id_user',
  },
  'pre-tag': { load: intro, needs: 'modal' },
  'user-tag-capture': {
    load: () => import('./pages/user/tag-capture/user-tag-capture.page'),
    below: ['access-key-user-index', 'user-tag'],
    needs: 'device',
  },
  'access-key-user-selection': {
    load: door,
    segment: 'access-key/selection',
    below: ['access-key-user-index'],
    needs: 'device',
  },
  'pre-facial-tips': { load: intro },
  'user-tag': { load: readers, portal: true, below: ['access-key-user-index'] },
  'facial-recognition-index': { load: guest, segment: 'guest/facial-recognition/:link', needs: 'link', guest: true },
  'access-key-guest-index': { load: guest, segment: 'guest/access-key/:link', needs: 'link', guest: true },
  'access-key-user-index': {
    load: () => import('./pages/user/index/access-key-user-index.page'),
    portal: true,
    segment: 'access-key',
    notification: [],
  },
  'access-keys-guest': { load: guest, segment: 'guest/access-keys/:link', needs: 'link', guest: true },
} satisfies Record<string, Page>;

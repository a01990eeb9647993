import type { Page } from '@/app/pages';

export const gatekeeperPages = {
  'gatekeeper-form-out': {
    load: () => import('./pages/auth-person/form-out/gatekeeper-form-out.page'),
    portal: true,
    below: ['gatekeeper-list'],
  },
  'auth-person-view': {
    load: () => import('./pages/auth-person/view/auth-person-view.page'),
    below: ['gatekeeper-list'],
    needs: 'authPerson',
  },
  'visit-data': {
    load: () => import('./pages/auth-person/visit-data/visit-data.page'),
    below: ['gatekeeper-list'],
    needs: 'authPerson',
  },
  'gatekeeper': {
    load: () => import('./pages/index/gatekeeper.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'gatekeeper-view': {
    load: () => import('./pages/view/gatekeeper-view.page'),
    below: ['gatekeeper'],
    needs: 'gatekeeper',
  },
  'gatekeeper-form': {
    load: () => import('./pages/auth-person/form/gatekeeper-form.page'),
    portal: true,
    below: ['gatekeeper-list'],
  },
  'gatekeeper-list': {
    load: () => import('./pages/auth-person/list/gatekeeper-list.page'),
    portal: true,
    swipeBack: true,
    notification: ['visitant_type'],
  },
} satisfies Record<string, Page>;

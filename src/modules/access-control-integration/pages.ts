import type { Page } from '@/app/pages';

export const accessControlIntegrationPages = {
  'access-control-integration-index': {
    load: () => import('../integration/pages/index/integration-index.page'),
    portal: true,
    kind: 'access_control',
  },

  // Blocks, units and common areas
  'access-control-integration-compatibilization-structure': {
    load: () => import('../integration/pages/compatibilization-structure/compatibilization-structure.page'),
    portal: true,
    below: ['access-control-integration-index'],
    kind: 'access_control',
  },
  'access-control-integration-compatibilization-division': {
    load: () => import('../integration/pages/compatibilization-division/compatibilization-division.page'),
    portal: true,
    below: ['access-control-integration-index'],
    kind: 'access_control',
  },
  'access-control-integration-compatibilization-unit': {
    load: () => import('../integration/pages/compatibilization-unit/compatibilization-unit.page'),
    portal: true,
    below: ['access-control-integration-index'],
    kind: 'access_control',
  },
  'access-control-integration-compatibilization-unit-without-division': {
    load: () => import('./pages/structure/compatibilization-unit-without-division.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-resources': {
    load: () => import('./pages/structure/compatibilization-resources.page'),
    portal: true,
    needs: 'install',
    below: ['access-control-integration-index'],
  },

  // People
  'access-control-integration-compatibilization-user': {
    load: () => import('./pages/people/compatibilization-user.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-user-view': {
    load: () => import('./pages/people/person-view.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user'],
  },
  'access-control-integration-compatibilization-user-view-detail': {
    load: () => import('../user/pages/view/user-view.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user'],
  },
  'access-control-integration-compatibilization-user-view-access': {
    load: () => import('./pages/people/person-access.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user'],
  },
  'access-control-integration-compatibilization-user-view-access-report': {
    load: () => import('./pages/reports/report-access.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user'],
  },
  'access-control-integration-compatibilization-user-unit': {
    load: () => import('./pages/people/compatibilization-user-unit.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-user-unit-view': {
    load: () => import('./pages/people/person-view.page'),
    needs: 'user_unit',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user-unit'],
  },
  'access-control-integration-compatibilization-user-unit-view-detail': {
    load: () => import('../user/pages/view/user-view.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user-unit'],
  },
  'access-control-integration-compatibilization-user-unit-view-access': {
    load: () => import('./pages/people/person-access.page'),
    needs: 'user_unit',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user-unit'],
  },

  // Access profiles
  'access-control-integration-profiles': {
    load: () => import('./pages/profiles/access-profiles.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-profile-add': {
    load: () => import('./pages/profiles/profile-add.page'),
    needs: 'profile',
    below: ['access-control-integration-index', 'access-control-integration-profiles'],
  },
  'access-control-integration-access-profile': {
    load: () => import('./pages/profiles/access-profiles.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-access-profile-add': {
    load: () => import('./pages/profiles/profile-add.page'),
    needs: 'profile',
    below: ['access-control-integration-index', 'access-control-integration-access-profile'],
  },
  'access-control-integration-compatibilization-profile': {
    load: () => import('./pages/profiles/compatibilization-profile.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-division-profile': {
    load: () => import('./pages/profiles/compatibilization-division-profile.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-unit-profile': {
    load: () => import('./pages/profiles/compatibilization-unit-profile.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-resource-profile': {
    load: () => import('./pages/profiles/compatibilization-resource-profile.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },

  // Doors
  'access-key-alias': {
    load: () => import('./pages/doors/access-key-alias.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'camera-access-key': {
    load: () => import('./pages/doors/camera-access-key.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'qrcode-device': {
    load: () => import('./pages/doors/qrcode-device.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },

  // Reports
  'access-control-integration-report-access': {
    load: () => import('./pages/reports/report-access.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'access-control-integration-report-access-report': {
    load: () => import('./pages/reports/report-access-report.page'),
    needs: 'filter',
  },

  // Moni
  'access-control-integration-report-access-moni': {
    load: () => import('./pages/moni/report-access-moni.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'access-control-integration-report-access-report-moni': {
    load: () => import('./pages/moni/report-access-report-moni.page'),
    needs: 'filter',
  },

  // SIAM
  'access-control-integration-compatibilization': {
    load: () => import('./pages/siam/compatibilization.page'),
    below: ['access-control-integration-index'],
    swipeBack: true,
  },
  'access-control-integration-user-unit': {
    load: () => import('./pages/siam/bulk-pairing.page'),
    needs: 'install',
    below: ['access-control-integration-index'],
  },
  'compatibilization-select-user-unit': {
    load: () => import('../select-user/pages/index/select-user.page'),
    needs: 'data',
  },
  'compatibilization-access-key-user-list': {
    load: () => import('./pages/siam/user-list.page'),
    needs: 'users',
  },
  'access-control-integration-compatibilization-access-profiles': {
    load: () => import('./pages/siam/bulk-pairing.page'),
    needs: 'install',
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-visitor-access-profiles': {
    load: () => import('./pages/siam/bulk-pairing.page'),
    needs: 'install',
    below: ['access-control-integration-index'],
  },

  // Situator
  'access-control-integration-compatibilization-user-situator': {
    load: () => import('./pages/situator/compatibilization-user-situator.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const accessControlIntegrationPages = {
  'access-control-integration-access-profile-add': {
    load: () => import('./pages/profile-add/profile-add.page'),
    needs: 'profile',
    below: ['access-control-integration-index', 'access-control-integration-access-profile'],
  },
  'camera-access-key': {
    load: () => import('./pages/camera-access-key/camera-access-key.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-profile': {
    load: () => import('./pages/compatibilization-profile/compatibilization-profile.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-structure': {
    load: () => import('../integration/pages/compatibilization-structure/compatibilization-structure.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-resources': {
    load: () => import('./pages/compatibilization-resources/compatibilization-resources.page'),
    portal: true,
    needs: 'install',
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-user-unit-view-detail': {
    load: () => import('../user/pages/view/user-view.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user-unit'],
  },
  'access-control-integration-compatibilization-user-unit-view': {
    load: () => import('./pages/person-view/person-view.page'),
    needs: 'user_unit',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user-unit'],
  },
  'access-control-integration-compatibilization-user-unit-view-access': {
    load: () => import('./pages/person-view/person-access.page'),
    needs: 'user_unit',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user-unit'],
  },
  'access-control-integration-compatibilization-user-view-access-report': {
    load: () => import('./pages/report-access/report-access.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user'],
  },
  'access-control-integration-compatibilization-user-view-access': {
    load: () => import('./pages/person-view/person-access.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user'],
  },
  'access-control-integration-compatibilization-user-view-detail': {
    load: () => import('../user/pages/view/user-view.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user'],
  },
  'access-control-integration-compatibilization-user-view': {
    load: () => import('./pages/person-view/person-view.page'),
    needs: 'user',
    below: ['access-control-integration-index', 'access-control-integration-compatibilization-user'],
  },
  'access-control-integration-compatibilization': {
    load: () => import('./pages/compatibilization/compatibilization.page'),
    below: ['access-control-integration-index'],
    swipeBack: true,
  },
  'compatibilization-select-user-unit': {
    load: () => import('../select-user/pages/index/select-user.page'),
    needs: 'data',
  },
  'access-control-integration-index': {
    load: () => import('../integration/pages/index/integration-index.page'),
    portal: true,
  },
  'compatibilization-access-key-user-list': {
    load: () => import('./pages/compatibilization/user-list.page'),
    needs: 'users',
  },
  'access-control-integration-profile-add': {
    load: () => import('./pages/profile-add/profile-add.page'),
    needs: 'profile',
    below: ['access-control-integration-index', 'access-control-integration-profiles'],
  },
  'access-control-integration-report-access-report-moni': {
    load: () => import('./pages/report-access/report-access-report-moni.page'),
    needs: 'filter',
  },
  'access-control-integration-report-access-report': {
    load: () => import('./pages/report-access/report-access-report.page'),
    needs: 'filter',
  },
  'access-key-alias': {
    load: () => import('./pages/access-key-alias/access-key-alias.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-access-profile': {
    load: () => import('./pages/profiles/access-profiles.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-division-profile': {
    load: () => import('./pages/compatibilization-profile/compatibilization-division-profile.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-resource-profile': {
    load: () => import('./pages/compatibilization-profile/compatibilization-resource-profile.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-access-profiles': {
    load: () => import('./pages/compatibilization/bulk-pairing.page'),
    needs: 'install',
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-unit-profile': {
    load: () => import('./pages/compatibilization-profile/compatibilization-unit-profile.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-visitor-access-profiles': {
    load: () => import('./pages/compatibilization/bulk-pairing.page'),
    needs: 'install',
    below: ['access-control-integration-index'],
  },
  'access-control-integration-report-access': {
    load: () => import('./pages/report-access/report-access.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'qrcode-device': {
    load: () => import('./pages/qrcode-device/qrcode-device.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-report-access-moni': {
    load: () => import('./pages/report-access/report-access-moni.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'access-control-integration-compatibilization-division': {
    load: () => import('../integration/pages/compatibilization-division/compatibilization-division.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-user-situator': {
    load: () => import('./pages/compatibilization-user-situator/compatibilization-user-situator.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-user-unit': {
    load: () => import('./pages/compatibilization/bulk-pairing.page'),
    needs: 'install',
    below: ['access-control-integration-index'],
  },
  'access-control-integration-profiles': {
    load: () => import('./pages/profiles/access-profiles.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-unit-without-division': {
    load: () => import('./pages/compatibilization-unit-without-division/compatibilization-unit-without-division.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-unit': {
    load: () => import('../integration/pages/compatibilization-unit/compatibilization-unit.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-user-unit': {
    load: () => import('./pages/compatibilization-user-unit/compatibilization-user-unit.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
  'access-control-integration-compatibilization-user': {
    load: () => import('./pages/compatibilization-user/compatibilization-user.page'),
    portal: true,
    below: ['access-control-integration-index'],
  },
} satisfies Record<string, Page>;

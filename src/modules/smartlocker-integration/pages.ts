import type { Page } from '@/app/pages';

export const smartlockerIntegrationPages = {
  'smartlocker-integration-index': {
    load: () => import('../integration/pages/index/integration-index.page'),
    portal: true,
    kind: 'smart_locker',
  },
  'smartlocker-integration-compatibilization-structure': {
    load: () => import('../integration/pages/compatibilization-structure/compatibilization-structure.page'),
    portal: true,
    below: ['smartlocker-integration-index'],
    kind: 'smart_locker',
  },
  'smartlocker-integration-compatibilization-division': {
    load: () => import('../integration/pages/compatibilization-division/compatibilization-division.page'),
    portal: true,
    below: ['smartlocker-integration-index'],
    kind: 'smart_locker',
  },
  'smartlocker-integration-compatibilization-unit': {
    load: () => import('../integration/pages/compatibilization-unit/compatibilization-unit.page'),
    portal: true,
    below: ['smartlocker-integration-index'],
    kind: 'smart_locker',
  },
  'smartlocker-integration-compatibilization-unit-without-division': {
    load: () => import('./pages/compatibilization-unit-without-division/compatibilization-unit-without-division.page'),
    portal: true,
    below: ['smartlocker-integration-index'],
  },
  'smartlocker-integration-compatibilization-user-unit': {
    load: () => import('./pages/compatibilization-user-unit/compatibilization-user-unit.page'),
    portal: true,
    below: ['smartlocker-integration-index'],
  },
} satisfies Record<string, Page>;

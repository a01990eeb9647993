import type { Page } from '@/app/pages';

// The makers of access-control systems and those of smart lockers have the same pages, each by names of their own.
export const providerIntegrationPages = {
  'access-control-provider-index': { load: () => import('./pages/index/provider-index.page'), kind: 'access_control' },
  'access-control-provider-compatible-portal': {
    load: () => import('./pages/compatible-portal/compatible-portal.page'),
    needs: 'portal',
    below: ['access-control-provider-index'],
    kind: 'access_control',
  },
  'smartlocker-provider-index': { load: () => import('./pages/index/provider-index.page'), kind: 'smart_locker' },
  'smartlocker-provider-compatible-portal': {
    load: () => import('./pages/compatible-portal/compatible-portal.page'),
    needs: 'portal',
    below: ['smartlocker-provider-index'],
    kind: 'smart_locker',
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const serviceModuleDirectoryPages = {
  'service-module-directory': {
    load: () => import('./pages/index/service-module-directory.page'),
    needs: 'service_module',
    orQuery: 'id_service_module',
    swipeBack: true,
  },
} satisfies Record<string, Page>;

import type { Page } from '@/app/pages';

export const loginPages = {
  'login': { load: () => import('./pages/index/login.page'), signedOut: 'only' },
  'login-password-recover': {
    load: () => import('./pages/password-recover/login-password-recover.page'),
    signedOut: 'only',
  },
  'login-sign-in-options': {
    load: () => import('./pages/sign-in-options/login-sign-in-options.page'),
    signedOut: 'only',
    swipeBack: true,
  },
  'login-portal-selection': {
    load: () => import('./pages/portal-selection/login-portal-selection.page'),
  },
  'login-sign-in': {
    load: () => import('./pages/sign-in/login-sign-in.page'),
    signedOut: 'only',
    swipeBack: true,
  },
  'login-complete-profile': {
    load: () => import('./pages/complete-profile/login-complete-profile.page'),
  },
} satisfies Record<string, Page>;

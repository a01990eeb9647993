import type { Page } from '@/app/pages';

export const voiceIncomingPages = {
  'voice-incoming': { load: () => import('./pages/index/voice-incoming.page') },
} satisfies Record<string, Page>;

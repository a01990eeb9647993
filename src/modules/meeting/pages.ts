import type { Page } from '@/app/pages';

export const meetingPages = {
  'meeting-agenda-view': {
    load: () => import('./pages/agenda-view/meeting-agenda-view.page'),
    below: ['meeting'],
    needs: 'meeting',
  },
  'meeting-agenda': {
    load: () => import('./pages/agenda/meeting-agenda.page'),
    below: ['meeting', 'meeting-view'],
    needs: 'agenda',
  },
  'meeting-participants': {
    load: () => import('./pages/participants/meeting-participants.page'),
    needs: 'meeting',
  },
  'record-meeting': {
    load: () => import('./pages/record/record-meeting.page'),
    needs: 'meeting',
  },
  'meeting': {
    load: () => import('./pages/index/meeting.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'meeting-vote': {
    load: () => import('./pages/vote/meeting-vote.page'),
    needs: 'agenda',
    orQuery: 'uuid',
  },
  'meeting-view': {
    load: () => import('./pages/view/meeting-view.page'),
    below: ['meeting'],
    needs: 'meeting',
  },
} satisfies Record<string, Page>;

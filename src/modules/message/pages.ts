import type { Page } from '@/app/pages';

export const messagePages = {
  'message-menu': {
    load: () => import('./pages/menu/message-menu.page'),
    below: ['messages'],
    needs: 'menu',
  },
  'message-gut': {
    load: () => import('./pages/gut/message-gut.page'),
    below: ['messages'],
    needs: 'message',
  },
  'message-provider-category': {
    load: () => import('./pages/select-provider-category/message-provider-category.page'),
    below: ['messages'],
  },
  'message-recommendations': {
    load: () => import('./pages/select-recommendations/message-recommendations.page'),
    below: ['messages'],
  },
  'message-select-responsible': {
    load: () => import('./pages/select-responsible/message-select-responsible.page'),
    below: ['messages'],
    needs: 'people',
  },
  'message-view-selection': {
    load: () => import('./pages/select-view-selection/message-view-selection.page'),
    below: ['messages'],
    needs: 'to',
  },
  'message-select-quorvi-document': {
    load: () => import('./pages/select-quorvi-document/select-quorvi-document.page'),
  },
  'message-set-deadline': {
    load: () => import('./pages/set-deadline/message-set-deadline.page'),
    below: ['messages'],
  },
  'source-autocomplete': {
    load: () => import('./pages/source-autocomplete/source-autocomplete.page'),
    needs: 'api',
  },
  'message-deadline-flow-info': {
    load: () => import('./pages/deadline-flow-info/message-deadline-flow-info.page'),
    below: ['messages'],
    needs: 'data',
    swipeBack: true,
  },
  'message-deadline-step-info': {
    load: () => import('./pages/deadline-step-info/message-deadline-step-info.page'),
    below: ['messages'],
    needs: 'data',
    swipeBack: true,
  },
  'task-participants-view': {
    load: () => import('./pages/task-participants/task-participants-view.page'),
    below: ['messages'],
    needs: 'data',
  },
  'message-vote': { load: () => import('./pages/vote/message-vote.page'), needs: 'surveys' },
  'messages': {
    load: () => import('./pages/index/messages.page'),
    portal: true,
    swipeBack: true,
    notification: [],
  },
  'message-residents': {
    load: () => import('./pages/select-residents/message-residents.page'),
    below: ['messages'],
    needs: 'portal',
  },
  'message-administration': {
    load: () => import('./pages/select-administration/message-administration.page'),
    below: ['messages'],
    needs: 'to',
  },
  'message-view-actions-modal': {
    load: () => import('./pages/view-actions/message-view-actions.page'),
    below: ['messages'],
    needs: 'message',
  },
  'message-form': {
    load: () => import('./pages/form/message-form.page'),
    below: ['messages'],
    needs: 'portal',
  },
  'message-view': {
    load: () => import('./pages/view/message-view.page'),
    below: ['messages'],
    needs: 'message',
  },
} satisfies Record<string, Page>;

import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  untracked,
} from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { EMPTY, catchError, firstValueFrom } from 'rxjs';
import { awake } from '@/app/awake';
import { toDate } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { Markup, type TextKey, TextPipe, capitalize, t } from '@/app/texts';
import type { Comment } from '@/components/comment/bubble.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Section } from '@/components/section/section.component';
import { AgendaItem, titleOf } from '@/modules/meeting/agenda-item.component';
import { Conference } from '@/modules/meeting/conference.component';
import { applyEvent } from '@/modules/meeting/live-events';
import { MeetingProvider } from '@/modules/meeting/meeting.provider';
import { Milestones } from '@/modules/meeting/milestones';
import type { Meeting, MeetingAgenda } from '@/modules/meeting/records';
import type { Survey } from '@/modules/survey/records';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider, getErrorCode } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type RealtimeMessage, WsProvider } from '@/providers/ws.provider';

/** The pause after which a failed load that nobody asked for is made again, in milliseconds. */
const RETRY = 5000;

/** An assembly as it goes on: who is there, what is talked about, and the votes. */
@Component({
  selector: 'meeting-view-page',
  imports: [
    AgendaItem,
    Conference,
    Header,
    IonBadge,
    IonButton,
    IonContent,
    IonIcon,
    Pending,
    Refresher,
    Section,
    TextPipe,
  ],
  providers: [WsProvider],
  templateUrl: './meeting-view.page.html',
  styleUrl: './meeting-view.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MeetingViewPage {
  /** The assembly as the list has it. */
  readonly meeting = input.required<Meeting>();

  protected readonly loaded = load(() => {
    this.lastNews = Date.now();
    const request = this.meetingProvider.getWholeMeeting(this.meeting().id_meeting);
    const isUnasked = this.isUnasked && !!this.loaded.value();
    this.isUnasked = false;
    if (!isUnasked) return request;
    return request.pipe(
      catchError((error: unknown) => {
        const code = getErrorCode(error) ?? 0;
        if (code === 401) throw error;
        if (this.isAwake() && !(code >= 400 && code < 500)) this.refreshSoon(RETRY);
        return EMPTY;
      }),
    );
  });
  /** With what the realtime channel has told since the last answer. */
  protected readonly current = linkedSignal(() => this.loaded.value());
  protected readonly commentLabel = t('common.to_speak').toLowerCase();
  /** The polls in which the user has voted. News that go to everybody don't know, nor do answers without the poll. */
  private readonly voted = linkedSignal<Meeting | undefined, number[]>({
    source: () => this.loaded.value(),
    computation: (meeting, before) => keepVotes(before?.value ?? [], surveysOf(meeting?.agenda)),
  });
  protected readonly items = computed(() =>
    (this.current()?.agenda ?? []).map(item => describe(withVotes(item, this.voted()))),
  );

  private readonly api = inject(ApiProvider);
  private readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly meetingProvider = inject(MeetingProvider);
  private readonly ws = inject(WsProvider);
  private readonly isAwake = awake();
  private readonly channels = computed(() => [
    `meeting:${this.meeting().uuid}`,
    ...this.items().flatMap(({ item }) => (item.surveys ?? []).map(({ uuid }) => `survey:${uuid}`)),
  ]);
  /** The comments of each item as they were when the user last saw them. */
  private readonly comments = new Map<string, Comment[]>();
  /** When the last load began, or an event has told all that there was to know. */
  private lastNews = 0;
  private isUnasked = false;
  private isOpening = false;
  private delayed?: ReturnType<typeof setTimeout>;

  constructor() {
    const milestones = new Milestones(() => this.refresh());
    let wasAway = false;
    this.ws.onMessage = message => this.receive(message);
    this.ws.onUserAuthorized = again => again && this.refreshSoon();
    effect(onCleanup => {
      if (!this.isAwake()) return;
      untracked(() => {
        if (wasAway) this.refresh();
        this.ws.connect(this.session.user() ?? null, this.channels());
      });
      onCleanup(() => {
        wasAway = true;
        clearTimeout(this.delayed);
        this.ws.close();
      });
    });
    effect(onCleanup => {
      const meeting = this.loaded.value();
      if (this.isAwake() && meeting) milestones.set(momentsOf(meeting));
      onCleanup(() => milestones.clear());
    });
    effect(() => this.ws.subscribe(this.channels()));
  }

  protected async openComments(item: MeetingAgenda): Promise<void> {
    if (this.isOpening) return;
    this.isOpening = true;
    await this.showComments(item).finally(() => (this.isOpening = false));
  }

  private async showComments(item: MeetingAgenda) {
    const api = this.meetingProvider.itemPath(item, 'comments');
    const loading = this.pageProvider.waiting();
    // What could not be sent last time is still there to be sent again.
    const unsent = this.comments.get(api)?.filter(({ status }) => status === 'error') ?? [];
    let comments: Comment[];
    try {
      comments = [...((await firstValueFrom(this.api.get<Comment[] | null>(api))) ?? []), ...unsent];
      this.comments.set(api, comments);
    } catch (error) {
      await loading.close();
      await this.pageProvider.showError(error, { text: t('modules.meeting.view.error_message_list'), title: '' });
      return;
    }
    const { release_conversate_manually: isManual, released_conversation: isReleased, can_send_comment } = item;
    const thread = this.nav.modal('CommentModal', {
      api,
      comments,
      title: titleOf(item),
      subtitle: item.description,
      canSend: isManual ? isReleased : can_send_comment,
      reload_interval: item.comments_reload_interval ?? 0,
      ws_channel: `meeting_agenda_comment:${item.uuid}`,
    });
    void thread.closed.then(() => this.refresh());
    await thread.shown;
    await loading.close();
    if (!can_send_comment) this.explain(new Markup('modules.meeting.view.not_available_message'));
    else if (isManual && !isReleased) this.explain(t('modules.meeting.view.comments_locked'));
  }

  protected async openVotes(agenda: MeetingAgenda): Promise<void> {
    if (isLocked(agenda)) return this.explain(t('modules.meeting.view.voting_locked'));
    const changed = (surveys: Survey[]) => {
      this.voted.update(ids => keepVotes(ids, surveys));
      // An answer that is on its way does not know of the vote.
      if (this.loaded.isLoading()) this.refresh();
    };
    const params = { agenda, changed, meeting_is_fraction: this.current()?.is_fraction };
    await this.nav.modal('meeting-vote', params).closed;
    this.refresh();
  }

  protected openParticipants(meeting: Meeting): void {
    this.nav.modal('meeting-participants', { meeting });
  }

  protected explainMessages(amount: number): void {
    const key = amount ? 'btn_messages' : 'btn_messages_no_messages';
    this.explainNumber('modules.meeting.view.messages', `modules.meeting.view.${key}`);
  }

  protected explainVotes(amount: number): void {
    const key = amount ? 'btn_votes' : 'btn_votes_no_votes';
    this.explainNumber('modules.meeting.view.votes', `modules.meeting.view.${key}`);
  }

  private explainNumber(title: TextKey, text: TextKey) {
    void this.pageProvider.showAlert(t(text, this.meetingProvider.words()), capitalize(t(title)));
  }

  private explain(reason: string | Markup) {
    void this.pageProvider.showAlert(reason, '', t('common.ok'));
  }

  /** Loads anew without the user's asking: while that fails, what is shown stays, and nobody is disturbed. */
  private refresh() {
    clearTimeout(this.delayed);
    this.isUnasked = true;
    void this.loaded.reload();
  }

  /** The same after a while, of another length on each phone: they all hear of a change at once. */
  private refreshSoon(pause = 0) {
    const { ws_min_interval: min, ws_max_interval: max } = this.current() ?? {};
    const delay = min !== undefined && max !== undefined ? min + Math.floor(Math.random() * (max - min + 1)) : 0;
    clearTimeout(this.delayed);
    this.delayed = setTimeout(() => this.refresh(), pause + delay);
  }

  private receive(message: RealtimeMessage) {
    const { event, data } = message;
    if (event === 'meeting_participant_updated') return this.leaveWhenChanged(data);
    if (event === 'meeting_structure_updated') return this.refreshSoon();
    const meeting = this.current();
    const changed = meeting && applyEvent(meeting, message);
    if (!changed) {
      if (Date.now() - this.lastNews > 1000) this.refreshSoon();
      return;
    }
    this.current.set(changed);
    if (!event.startsWith('agenda_')) return;
    this.lastNews = Date.now();
    // An answer that is on its way may not know of it yet.
    if (this.loaded.isLoading()) this.refreshSoon();
  }

  /** Somebody whose part in the assembly has changed enters anew. */
  private leaveWhenChanged(data: unknown) {
    const { id_usuario } = (data ?? {}) as { id_usuario?: number | string };
    if (Number(id_usuario) !== Number(this.session.user()?.id_user)) return;
    void this.pageProvider.showError(t('modules.meeting.view.participant_updated', this.meetingProvider.words()));
    void this.nav.close();
  }
}

function momentsOf(meeting: Meeting) {
  const { conference_begin, time_before_conference_begin: lead } = meeting;
  return [
    meeting.begin,
    meeting.end,
    meeting.vote_begin,
    meeting.vote_end,
    ...(conference_begin
      ? [lead === undefined ? null : toDate(conference_begin)?.subtract(lead ?? 0, 'minute'), meeting.conference_end]
      : []),
  ];
}

const isLocked = ({ show_result, release_votation_manually, released_votation }: MeetingAgenda) =>
  !show_result && release_votation_manually && !released_votation;

const surveysOf = (agenda: MeetingAgenda[] = []) => agenda.flatMap(({ surveys }) => surveys ?? []);

/** The ids of the polls with the user's vote, after news of some polls. */
const keepVotes = (ids: number[], surveys: Survey[]) => [
  ...ids.filter(id => !surveys.some(({ id_survey }) => id_survey === id)),
  ...surveys.filter(({ me_voted }) => me_voted).map(({ id_survey }) => id_survey),
];

function withVotes(item: MeetingAgenda, voted: number[]): MeetingAgenda {
  const surveys = item.surveys?.map(survey => ({ ...survey, me_voted: voted.includes(survey.id_survey) }));
  return { ...item, surveys, me_voted: item.me_voted || surveys?.some(({ me_voted }) => me_voted) };
}

/** What the page shows of an item's votes. */
function describe(item: MeetingAgenda) {
  const { show_result, release_votation_manually, surveys } = item;
  const hasVotes = !!surveys?.length;
  let label = t(hasVotes || release_votation_manually ? 'common.to_vote' : 'common.to_vote_disabled');
  if (show_result) label = hasVotes ? t('common.to_vote_ended') : '';
  return { item, label: label.toLowerCase(), badge: badgeOf(item), hasNoVotes: !hasVotes && !isLocked(item) };
}

function badgeOf({ surveys }: MeetingAgenda) {
  if (!surveys?.length) return undefined;
  if (!surveys.some(({ me_voted }) => me_voted)) return { color: 'grey', text: t('modules.meeting.view.not_voted') };
  const open = surveys.filter(({ can_vote }) => can_vote);
  const isDone = [surveys, open].some(some => some.length && some.every(({ me_voted }) => me_voted));
  return isDone
    ? { color: 'green', text: t('modules.meeting.view.voted') }
    : { color: 'orange', text: t('modules.meeting.view.partially_voted') };
}

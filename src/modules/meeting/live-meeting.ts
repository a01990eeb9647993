import { type Signal, computed, effect, inject, linkedSignal, untracked } from '@angular/core';
import { EMPTY, catchError } from 'rxjs';
import { awake } from '@/app/awake';
import { toDate } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';
import type { Survey } from '@/modules/survey/records';
import { PageProvider, getErrorCode } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type RealtimeMessage, WsProvider } from '@/providers/ws.provider';
import { applyEvent } from './live-events';
import { MeetingProvider } from './meeting.provider';
import { Milestones } from './milestones';
import type { Meeting, MeetingAgenda } from './records';

/** The pause after which a failed load that nobody asked for is made again, in milliseconds. */
const RETRY = 5000;

/**
 * An assembly as it goes on: while the user looks, the clock and the realtime channel keep it up to date. The page that makes
 * one provides `WsProvider`.
 */
export class LiveMeeting {
  private readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly meetingProvider = inject(MeetingProvider);
  private readonly ws = inject(WsProvider);
  private readonly isAwake = awake();

  readonly loaded = load(() => {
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
  readonly current = linkedSignal(() => this.loaded.value());
  /** The polls in which the user has voted. News that go to everybody don't know, nor do answers without the poll. */
  private readonly voted = linkedSignal<Meeting | undefined, number[]>({
    source: () => this.loaded.value(),
    computation: (meeting, before) => keepVotes(before?.value ?? [], surveysOf(meeting?.agenda)),
  });
  /** Its items, with the user's votes. */
  readonly agenda = computed(() => (this.current()?.agenda ?? []).map(item => withVotes(item, this.voted())));
  private readonly channels = computed(() => [
    `meeting:${this.meeting().uuid}`,
    ...surveysOf(this.current()?.agenda).map(({ uuid }) => `survey:${uuid}`),
  ]);
  /** When the last load began, or an event has told all that there was to know. */
  private lastNews = 0;
  private isUnasked = false;
  private delayed?: ReturnType<typeof setTimeout>;

  constructor(private readonly meeting: Signal<Meeting>) {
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

  /** An item of the agenda as it is from now on. Once open it stays as it was, should the operator take that back. */
  follow(item: MeetingAgenda, isOpen: (item: MeetingAgenda) => boolean | undefined): Signal<MeetingAgenda> {
    const isIt = isSameItem(item);
    return linkedSignal<MeetingAgenda, MeetingAgenda>({
      source: () => this.agenda().find(isIt) ?? item,
      computation: (now, before) => (before && isOpen(before.value) && !isOpen(now) ? before.value : now),
    });
  }

  /** Takes an item as the user's vote has left it, as the platform has confirmed, or as it has just been read. */
  take(item: MeetingAgenda): void {
    const isIt = isSameItem(item);
    this.voted.update(ids => keepVotes(ids, item.surveys ?? []));
    this.current.update(
      meeting => meeting && { ...meeting, agenda: meeting.agenda?.map(one => (isIt(one) ? item : one)) },
    );
    // An answer that is on its way does not know of it.
    if (this.loaded.isLoading()) this.refresh();
  }

  /** Loads anew without the user's asking: while that fails, what is shown stays, and nobody is disturbed. */
  refresh(): void {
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
    if (!isSameId(id_usuario, this.session.user()?.id_user)) return;
    void this.pageProvider.showError(t('modules.meeting.view.participant_updated', this.meetingProvider.words()));
    void this.nav.close();
    // The page's modals close with it, but not the sheet that offers an item's attachments.
    void document.querySelector('ion-action-sheet')?.dismiss();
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

const isSameItem =
  ({ id_agenda_meeting }: MeetingAgenda) =>
  (other: MeetingAgenda) =>
    isSameId(other.id_agenda_meeting, id_agenda_meeting);

const surveysOf = (agenda?: MeetingAgenda[] | null) => (agenda ?? []).flatMap(({ surveys }) => surveys ?? []);

/** The ids of the polls with the user's vote, after news of some polls. */
const keepVotes = (ids: number[], surveys: Survey[]) => [
  ...ids.filter(id => !surveys.some(({ id_survey }) => isSameId(id_survey, id))),
  ...surveys.filter(({ me_voted }) => me_voted).map(({ id_survey }) => id_survey),
];

function withVotes(item: MeetingAgenda, voted: number[]): MeetingAgenda {
  const surveys = item.surveys?.map(survey => ({
    ...survey,
    me_voted: voted.some(id => isSameId(id, survey.id_survey)),
  }));
  return { ...item, surveys, me_voted: item.me_voted || surveys?.some(({ me_voted }) => me_voted) };
}

import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom } from 'rxjs';
import { Nav } from '@/app/nav';
import { Markup, type TextKey, TextPipe, capitalize, t } from '@/app/texts';
import type { Comment } from '@/components/comment/bubble.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Section } from '@/components/section/section.component';
import { AgendaItem, titleOf } from '@/modules/meeting/agenda-item.component';
import { Conference } from '@/modules/meeting/conference.component';
import { LiveMeeting } from '@/modules/meeting/live-meeting';
import { MeetingProvider } from '@/modules/meeting/meeting.provider';
import type { Meeting, MeetingAgenda } from '@/modules/meeting/records';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { WsProvider } from '@/providers/ws.provider';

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

  protected readonly live = new LiveMeeting(this.meeting);
  protected readonly commentLabel = t('common.to_speak').toLowerCase();
  protected readonly items = computed(() => this.live.agenda().map(describe));

  private readonly api = inject(ApiProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly meetingProvider = inject(MeetingProvider);
  /** The comments of each item as they were when the user last saw them. */
  private readonly comments = new Map<string, Comment[]>();
  private isOpening = false;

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
    // The user may have been sent out meanwhile.
    if (this.nav.isLeft) return loading.close();
    const now = this.live.follow(item, canWrite);
    const canSend = () => !!canWrite(now());
    const thread = this.nav.modal('CommentModal', {
      api,
      comments,
      title: titleOf(item),
      subtitle: item.description,
      canSend: computed(canSend),
      reload_interval: item.comments_reload_interval ?? 0,
      ws_channel: `meeting_agenda_comment:${item.uuid}`,
    });
    void thread.closed.then(() => this.live.refresh());
    await thread.shown;
    await loading.close();
    if (canSend()) return;
    const reasons = new Markup('modules.meeting.view.not_available_message');
    this.explain(now().can_send_comment ? t('modules.meeting.view.comments_locked') : reasons, canSend);
  }

  protected async openVotes(agenda: MeetingAgenda): Promise<void> {
    const now = this.live.follow(agenda, item => !isLocked(item) && !!item.surveys?.length);
    if (isLocked(agenda)) return this.explain(t('modules.meeting.view.voting_locked'), () => !isLocked(now()));
    const changed = (item: MeetingAgenda) => this.live.take(item);
    const params = { agenda: now, changed, meeting_is_fraction: this.live.current()?.is_fraction };
    await this.nav.modal('meeting-vote', params).closed;
    this.live.refresh();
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

  private explain(reason: string | Markup, isOver: () => boolean) {
    void this.pageProvider.showAlert(reason, '', t('common.ok'), isOver);
  }
}

/** An item that the operator has just opened may still say that nobody can. */
const canWrite = ({ release_conversate_manually, released_conversation, can_send_comment }: MeetingAgenda) =>
  release_conversate_manually ? released_conversation : can_send_comment;

const isLocked = ({ show_result, release_votation_manually, released_votation }: MeetingAgenda) =>
  !show_result && release_votation_manually && !released_votation;

/** What the page shows of an item's votes. */
function describe(item: MeetingAgenda) {
  const { show_result, release_votation_manually, surveys } = item;
  const hasVotes = !!surveys?.length;
  let label = t(hasVotes || release_votation_manually ? 'common.to_vote' : 'common.to_vote_disabled');
  if (show_result) label = hasVotes ? t('common.to_vote_ended') : '';
  const isOpen = !show_result && !isLocked(item) && !!surveys?.some(({ can_vote, me_voted }) => can_vote && !me_voted);
  return { item, label: label.toLowerCase(), badge: badgeOf(item), isOpen, hasNoVotes: !hasVotes && !isLocked(item) };
}

function badgeOf({ surveys }: MeetingAgenda) {
  if (!surveys?.length) return undefined;
  if (!surveys.some(({ me_voted }) => me_voted)) return { color: 'medium', text: t('modules.meeting.view.not_voted') };
  const open = surveys.filter(({ can_vote }) => can_vote);
  const isDone = [surveys, open].some(some => some.length && some.every(({ me_voted }) => me_voted));
  return isDone
    ? { color: 'success', text: t('modules.meeting.view.voted') }
    : { color: 'warning', text: t('modules.meeting.view.partially_voted') };
}

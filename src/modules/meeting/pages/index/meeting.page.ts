import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, viewChild } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom } from 'rxjs';
import { awake } from '@/app/awake';
import { DatePipe } from '@/app/format';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { Markup, TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { MeetingProvider } from '@/modules/meeting/meeting.provider';
import { Milestones } from '@/modules/meeting/milestones';
import type { Meeting } from '@/modules/meeting/records';
import { type ApiError, PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The assemblies of the portal. From here residents sign the attendance list and enter. */
@Component({
  selector: 'meeting-index-page',
  imports: [DatePipe, Header, InfiniteScroll, IonBadge, IonButton, IonCard, IonContent, IonIcon, Refresher, TextPipe],
  templateUrl: './meeting.page.html',
  styleUrl: './meeting.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MeetingIndexPage {
  protected readonly meetings = signal<Meeting[]>([]);
  /** How moments are written: each in one line. */
  protected readonly moment = 'DD/MM\u00a0HH:mm';
  protected readonly meeting_single = computed(() => this.session.portal()?.nomenclatures.meeting_single ?? '');

  private readonly list = viewChild.required(InfiniteScroll);
  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly meetingProvider = inject(MeetingProvider);
  private entering = false;

  constructor() {
    const isAwake = awake();
    const milestones = new Milestones(() => this.list().refresh());
    let left: number | undefined;
    effect(onCleanup => {
      if (!isAwake()) return;
      milestones.set(this.meetings().flatMap(momentsOf), left);
      onCleanup(() => {
        milestones.clear();
        left = Date.now();
      });
    });
  }

  protected openAgenda(meeting: Meeting): void {
    void this.nav.push('meeting-agenda-view', { meeting });
  }

  protected openRecord(meeting: Meeting): void {
    this.nav.modal('record-meeting', { meeting });
  }

  protected async accessMeeting(meeting: Meeting): Promise<void> {
    if (this.entering) return;
    this.entering = true;
    try {
      const open = meeting.status === 'to_open' ? await this.findOpened(meeting) : meeting;
      if (open) await this.enter(open);
    } finally {
      this.entering = false;
    }
  }

  /** The assembly as it is now, if it has begun since the list was loaded; tells the user when it has not. */
  private async findOpened(meeting: Meeting): Promise<Meeting | undefined> {
    if (!meeting.has_profile) {
      await this.pageProvider.showAlert(t('modules.meeting.index.to_open_without_access'));
      return undefined;
    }
    const now = await this.pageProvider.waitFor(this.meetingProvider.getMeeting(meeting.id_meeting));
    if (now === undefined) return undefined;
    this.update(meeting.id_meeting, now);
    const current = { ...meeting, ...now };
    if (current.status !== 'to_open') return current;
    const { meeting_single } = this.meetingProvider.words();
    await this.pageProvider.showAlert(t('modules.meeting.index.to_open_with_access', { meeting_single }));
    return undefined;
  }

  private async enter(meeting: Meeting): Promise<void> {
    if (!meeting.can_access) return;
    if (meeting.is_participating) {
      // Who has signed before needs not wait until the platform knows that they are back.
      void this.sign(meeting);
      await this.nav.push('meeting-view', { meeting });
      return;
    }
    const signs = await this.pageProvider.confirm({
      title: t('modules.meeting.index.assign_title'),
      message: new Markup('modules.meeting.index.assign_description', this.meetingProvider.words()),
      link: () => this.showUnits(meeting),
    });
    if (!signs) return;
    const loading = this.pageProvider.waiting();
    const signed = await this.sign(meeting, () => loading.close());
    if (!signed) return;
    this.update(meeting.id_meeting, { is_participating: true });
    // An answer that is on its way may not know of it.
    this.list().refresh();
    await this.nav.push('meeting-view', { meeting });
  }

  private showUnits({ user_units }: Meeting) {
    if (user_units?.length) void this.pageProvider.showAlert(user_units.map(unit => `• ${unit}`).join('\n\n'), '');
  }

  /** Signs the attendance list. `answered` runs before the user hears of a failure. */
  private async sign({ id_meeting }: Meeting, answered?: () => Promise<void>): Promise<boolean> {
    try {
      await firstValueFrom(this.meetingProvider.signAttendance(id_meeting), { defaultValue: null });
      await answered?.();
      return true;
    } catch (error) {
      await answered?.();
      const { description } = (error as { error?: ApiError | null }).error ?? {};
      const text = description ?? t('modules.meeting.index.failed_to_register', this.meetingProvider.words());
      await this.pageProvider.showError(error, { text });
      return false;
    }
  }

  private update(id: number, news: Partial<Meeting>) {
    this.meetings.update(meetings =>
      meetings.map(meeting => (isSameId(meeting.id_meeting, id) ? { ...meeting, ...news } : meeting)),
    );
  }
}

const momentsOf = (meeting: Meeting) => [
  meeting.begin,
  meeting.end,
  meeting.vote_begin,
  meeting.vote_end,
  meeting.conference_begin,
  meeting.conference_end,
];

import { DecimalPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { type Observable, firstValueFrom } from 'rxjs';
import { formatMoney } from '@/app/format';
import { load } from '@/app/load';
import { isSameId } from '@/app/same-id';
import { Markup, TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { MeetingProvider } from '@/modules/meeting/meeting.provider';
import type { MeetingAgenda } from '@/modules/meeting/records';
import { Ballot } from '@/modules/survey/ballot.component';
import { palette } from '@/modules/survey/palette';
import type { Survey, SurveyVote } from '@/modules/survey/records';
import { type Outcome, SurveyResults } from '@/modules/survey/results.component';
import { SurveyProvider } from '@/modules/survey/survey.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { UrlProvider } from '@/providers/url.provider';

/**
 * The votes on an item of an assembly's agenda, or their results. The platform's web application shows the results in a
 * frame: the page's URL then names the item.
 */
@Component({
  selector: 'meeting-vote-page',
  imports: [Ballot, DecimalPipe, Empty, Header, IonContent, Pending, Refresher, SurveyResults, TextPipe],
  templateUrl: './meeting-vote.page.html',
  styles: 'q-empty { padding: 24px }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MeetingVotePage implements OnInit {
  readonly agenda = input<MeetingAgenda>();
  readonly meeting_is_fraction = input<boolean>();
  /** Hears of the item as it is after a vote, and whenever it has been read. */
  readonly changed = input<(agenda: MeetingAgenda) => unknown>();

  private readonly url = inject(UrlProvider);
  /** Inside the app the header is the way out. */
  protected readonly withoutHeader = computed(() => !this.agenda() && !!this.url.get('without_header'));
  protected readonly named = load(
    uuid => this.meetingProvider.getAgendaByUuid(uuid, this.urlParams()),
    () => (this.agenda() ? undefined : this.url.get('uuid')),
  );
  protected readonly item = linkedSignal(() => this.agenda() ?? this.named.value());
  protected readonly surveys = computed(() => this.item()?.surveys ?? []);
  protected readonly outcomes = computed(() =>
    this.surveys().map(survey => (survey.result?.amount_voted ? outcomesOf(survey, !!this.meeting_is_fraction()) : [])),
  );
  protected readonly colors = computed(() => {
    const settings = this.session.user()?.app_settings;
    const own = settings && 'colors' in settings ? settings.colors?.pallete : undefined;
    return own?.length ? own : palette;
  });

  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly meetingProvider = inject(MeetingProvider);
  private readonly surveyProvider = inject(SurveyProvider);
  /** Whoever is sent out of the assembly meanwhile has no vote in it. */
  private readonly isClosed = signal(false);
  /** The request whose answer will be the item as it stands. */
  private reading?: Observable<unknown>;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.isClosed.set(true));
  }

  async ngOnInit(): Promise<void> {
    const isOver = () => this.isClosed() || !!this.item()?.can_vote || !!this.item()?.show_result;
    if (!this.agenda() || isOver()) return;
    // The operator may have released it since the assembly was loaded. On a bad connection the answer may come after the alert.
    if (this.changed())
      await Promise.race([this.read().catch(console.warn), new Promise(late => setTimeout(late, 3000))]);
    if (!isOver()) await this.explain(t('modules.meeting.vote.not_available_title'), isOver);
  }

  protected readonly refresh = async (): Promise<void> => {
    if (this.agenda()) await this.read().catch((error: unknown) => this.pageProvider.showError(error));
  };

  protected readonly vote = async (survey: Survey, vote: SurveyVote): Promise<void> => {
    if (!(await this.mayVote(survey))) return;
    // An answer from before the vote would show the poll as not voted.
    this.reading = undefined;
    const voted = await this.surveyProvider.vote(survey, vote, { toast: 'top', read: () => this.read(survey) });
    if (!voted) return;
    const surveys = this.surveys().map(one => (isSameId(one.id_survey, voted.id_survey) ? voted : one));
    this.show({ ...this.item()!, surveys });
  };

  /** Reads the item anew, and gives one of its polls. */
  private async read(survey?: Survey): Promise<Survey | undefined> {
    const id_portal = this.session.idPortal();
    const request = this.meetingProvider.getAgenda(this.item()!.id_agenda_meeting, { with_surveys: true, id_portal });
    this.reading = request;
    const item = await firstValueFrom(request);
    // A ballot that the operator has taken back stays in sight: it may come again.
    if (item?.surveys?.length && request === this.reading) this.show(item);
    return item?.surveys?.find(({ id_survey }) => isSameId(id_survey, survey?.id_survey));
  }

  private show(item: MeetingAgenda) {
    this.item.set(item);
    this.changed()?.(item);
  }

  /** Says why a vote can't be given, or asks whether it is meant when it is final or takes another's place. */
  private async mayVote({ change_vote, me_voted, can_vote = true }: Survey): Promise<boolean> {
    const words = this.meetingProvider.words();
    if (!change_vote && me_voted) {
      const title = t('modules.meeting.vote.not_available_change_vote_title');
      await this.pageProvider.showAlert(
        t('modules.meeting.vote.not_available_change_vote', words),
        title,
        t('common.ok'),
      );
      return false;
    }
    if (!change_vote) {
      const title = t('modules.meeting.vote.warning_change_vote_title');
      return this.confirm(title, t('modules.meeting.vote.warning_change_vote', words));
    }
    if (!can_vote) {
      await this.explain('');
      return false;
    }
    if (!me_voted) return true;
    const title = t('modules.meeting.vote.revote_title');
    return this.confirm(title, t('modules.meeting.vote.revote_description'));
  }

  private confirm(title: string, message: string) {
    return this.pageProvider.confirm({ title, message, isOver: this.isClosed });
  }

  private explain(title: string, isOver?: () => boolean) {
    const reasons = new Markup('modules.meeting.vote.not_available_message');
    return this.pageProvider.showAlert(reasons, title, undefined, isOver);
  }

  private urlParams() {
    return { with_surveys: true, id_portal: this.url.get('id_portal'), id_survey: this.url.get('id_survey') };
  }
}

function outcomesOf({ items, result }: Survey, isFraction: boolean): Outcome[] {
  return (items ?? []).flatMap(({ option, result: own }, i) => {
    if (!own) return [];
    const votes = (own.units ?? []).map(({ name, fraction }) =>
      isFraction ? `${name} | ${t('modules.meeting.vote.fraction')}: ${formatMoney(fraction, 6)}` : name,
    );
    return { option, share: Number((isFraction ? result?.items?.[i]?.pct_fraction : own.pct) ?? 0), votes };
  });
}

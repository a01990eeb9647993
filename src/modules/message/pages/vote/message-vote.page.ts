import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Ballot } from '@/modules/survey/ballot.component';
import type { Survey, SurveyVote } from '@/modules/survey/records';
import { type Outcome, SurveyResults } from '@/modules/survey/results.component';
import { SurveyProvider } from '@/modules/survey/survey.provider';
import { PageProvider } from '@/providers/page.provider';

/** The polls of a message: to vote in, or their results once they are out. */
@Component({
  selector: 'message-vote-page',
  imports: [Ballot, Header, IonContent, SurveyResults, TextPipe],
  templateUrl: './message-vote.page.html',
  styleUrl: './message-vote.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageVotePage {
  readonly surveys = input.required<Survey[]>();
  /** Hears of the polls as they are after a vote. */
  readonly changed = input<(surveys: Survey[]) => unknown>();

  protected readonly polls = linkedSignal(() => this.surveys());
  /** As it was on opening: who is voting goes on while the first poll ends. */
  protected readonly showsResults = computed(() => !!untracked(this.surveys)[0]?.show_result);
  protected readonly outcomes = computed(() => this.polls().map(outcomesOf));

  private readonly pageProvider = inject(PageProvider);
  private readonly surveyProvider = inject(SurveyProvider);

  protected readonly vote = async (survey: Survey, vote: SurveyVote): Promise<void> => {
    // Without ticks only a final vote can be tapped. With them the platform says why it refuses.
    if (!vote.length) return this.pageProvider.showAlert(t('modules.meeting.vote.not_available_change_vote_title'), '');
    const voted = await this.surveyProvider.vote(survey, vote, { toast: 'top' });
    if (!voted) return;
    this.polls.update(polls => polls.map(one => (isSameId(one.id_survey, voted.id_survey) ? voted : one)));
    this.changed()?.(this.polls());
  };
  protected readonly percent = (share?: number) => `${(Number(share ?? 0) * 100).toFixed(2)}%`;
}

function outcomesOf({ result }: Survey): Outcome[] {
  return (result?.items ?? []).map(({ option = '', percent, votes }) => ({
    option,
    share: Number(percent ?? 0),
    votes: (votes ?? []).map(({ nameWithUnit }) => nameWithUnit),
  }));
}

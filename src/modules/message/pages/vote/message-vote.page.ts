import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Ballot } from '@/modules/survey/ballot.component';
import type { Survey, SurveyVote } from '@/modules/survey/records';
import { type Outcome, SurveyResults } from '@/modules/survey/results.component';
import { SurveyProvider } from '@/modules/survey/survey.provider';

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

  protected readonly showsResults = computed(() => !!this.surveys()[0]?.show_result);
  protected readonly outcomes = computed(() => this.surveys().map(outcomesOf));

  private readonly surveyProvider = inject(SurveyProvider);

  protected readonly vote = (survey: Survey, vote: SurveyVote) => this.surveyProvider.vote(survey, vote);
  protected readonly percent = (share?: number) => `${(Number(share ?? 0) * 100).toFixed(2)}%`;
}

function outcomesOf({ result }: Survey): Outcome[] {
  return (result?.items ?? []).map(({ option = '', percent, votes }) => ({
    option,
    share: Number(percent ?? 0),
    votes: (votes ?? []).map(({ nameWithUnit }) => nameWithUnit),
  }));
}

import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { isSameId } from '@/app/same-id';
import { type TextKey, TextPipe } from '@/app/texts';
import { TextDirective } from '@/components/text/text.directive';
import type { Survey, SurveyItem, SurveyVote } from './records';

/**
 * A poll to vote in. The ticks stay whatever happens to the vote, also when the platform's answer brings the poll anew.
 * Notices inside the element stand above the button.
 */
@Component({
  selector: 'q-ballot',
  imports: [IonButton, IonCard, IonCardHeader, IonCardTitle, IonCheckbox, IonIcon, IonItem, TextDirective, TextPipe],
  templateUrl: './ballot.component.html',
  styleUrl: './ballot.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Ballot {
  readonly survey = input.required<Survey>();
  /** Whether the ballot is open. Closed, it can only be read. */
  readonly open = input.required<boolean | undefined>();
  /** The most options that one vote may hold. Below 1 there is no limit. */
  readonly limit = input<number>();
  /** Sends the vote. A final one is asked for too, so that the user hears why it can't be changed. */
  readonly vote = input.required<(survey: Survey, vote: SurveyVote) => Promise<unknown>>();

  protected readonly items = computed(() => this.survey().items ?? []);
  protected readonly chosen = linkedSignal<Survey, SurveyItem[]>({
    source: this.survey,
    computation: ({ id_survey }, before) => {
      const ticked = isSameId(before?.source.id_survey, id_survey) && before!.value.map(idOf);
      return this.items().filter(item => (ticked ? ticked.includes(idOf(item)) : item.selected));
    },
  });
  protected readonly tooMany = computed(() => (this.limit() ?? 0) > 0 && this.chosen().length > this.limit()!);
  protected readonly isFinal = computed(() => !!this.survey().me_voted && !this.survey().change_vote);
  protected readonly label = computed((): TextKey => {
    if (this.isFinal()) return 'modules.meeting.view.voted';
    return this.survey().me_voted ? 'modules.meeting.vote.change_register' : 'modules.meeting.vote.register';
  });
  protected readonly color = computed(() => {
    if (!this.survey().can_vote || this.isFinal()) return '#A9A9A9';
    return this.survey().me_voted ? '#388E3C' : '#CF0E0E';
  });
  protected readonly sending = signal(false);

  protected toggle(item: SurveyItem, checked: boolean): void {
    // Of a single choice, only the last tick counts.
    const others = this.survey().type === 'multiple' ? this.chosen().filter(other => other !== item) : [];
    this.chosen.set(this.items().filter(other => others.includes(other) || (checked && other === item)));
  }

  protected async send(): Promise<void> {
    if (this.sending()) return;
    this.sending.set(true);
    try {
      const vote = this.chosen().map(({ id_survey_item }) => ({ id_survey_item }));
      await this.vote()(this.survey(), vote);
    } finally {
      this.sending.set(false);
    }
  }
}

const idOf = ({ id_survey_item }: SurveyItem) => String(id_survey_item);

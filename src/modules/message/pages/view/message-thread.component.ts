import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { distance } from '@/app/distance';
import { formatDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe } from '@/app/texts';
import { Bubble, type Comment } from '@/components/comment/bubble.component';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { subjectOf } from '@/modules/message/records';
import type { Survey, SurveyItem } from '@/modules/survey/records';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type MessageReply, MessageStore, type OwnReply } from './message-store';
import { tappedPictures, withPictures } from './pictures';

/** The message itself, unless it is a task, and the replies to it. */
@Component({
  selector: 'message-thread',
  imports: [Bubble, InfiniteScroll, IonButton, IonIcon, TextPipe],
  template: `
    @if (card(); as comment) {
      <q-bubble pictures [comment]="comment">
        @if (survey(); as survey) {
          <p class="poll">
            {{ 'modules.message.view.available_until' | t: { date: survey.end } }}
            @if (survey.rule) {
              <br />{{ 'modules.message.view.voting_rule' | t: { rule: survey.rule } }}
            }
          </p>
          @if (survey.action) {
            <ion-button expand="block" (click)="vote()">{{ survey.action | t }}</ion-button>
          }
        }
        @if (store.attachments.error()) {
          <ion-button fill="clear" size="small" (click)="openFiles()">
            <ion-icon slot="start" name="attach" aria-hidden="true" />
            {{ 'modules.message.view.see' | t }} {{ 'modules.message.view.attachments' | t }}
          </ion-button>
        }
      </q-bubble>
    }
    <q-infinite-scroll
      position="top"
      [api]="api()"
      [params]="{ id_portal: store.message().id_portal ?? session.idPortal() }"
      [showEndOfTheListing]="false"
      [(rows)]="store.rows"
    >
      <span empty></span>
      @for (entry of entries(); track entry.reply.id_message_reply ?? entry.reply) {
        <q-bubble pictures [comment]="entry.comment" (resend)="store.resend(entry.reply)" />
      }
    </q-infinite-scroll>
  `,
  styles: `
    :host {
      display: block;
      padding: 12px;
    }
    .poll {
      margin: 8px 0;
      font-size: 0.85rem;
      font-weight: 600;
    }
  `,
  host: { '(click)': 'openPicture($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageThread {
  protected readonly store = inject(MessageStore);
  protected readonly session = inject(SessionProvider);
  private readonly list = viewChild.required(InfiniteScroll);
  /** Whether there has been an answer, be it that there are no replies or that they could not be loaded. */
  readonly isKnown = linkedSignal<boolean, boolean>({
    source: () => this.list().state() !== 'loading',
    computation: (isKnown, before) => isKnown || !!before?.value,
  });
  protected readonly api = computed(() => path`message/${this.store.message().id_message}/replies`);
  protected readonly card = computed((): Comment | undefined => {
    const { task, owner, is_owner, created = '', body, description } = this.store.message();
    if (task || !this.store.loaded.value()) return undefined;
    const text = [body, description].filter(Boolean).map(withPictures).join('<br>');
    return {
      author: owner?.name ?? '',
      avatar: owner?.photo,
      text,
      date: created,
      when: distance(created),
      me: is_owner,
      files: this.store.files(),
    };
  });
  protected readonly entries = computed(() => this.store.replies().map(reply => ({ reply, comment: describe(reply) })));
  /** The polls, with the votes that the platform has taken. It does not say for what: that is known from here alone. */
  private readonly surveys = linkedSignal<Survey[], Survey[]>({
    source: () => this.store.message().surveys ?? [],
    computation: (surveys, before) => {
      const known = before?.value.flatMap(({ items }) => items ?? []).filter(({ selected }) => selected) ?? [];
      const isKnown = (id: number) => known.some(({ id_survey_item }) => isSameId(id_survey_item, id));
      const recall = (item: SurveyItem) => ({ selected: isKnown(item.id_survey_item), ...item });
      return surveys.map(survey => ({ ...survey, items: survey.items?.map(recall) }));
    },
  });
  protected readonly survey = computed(() => {
    const { type } = this.store.message();
    const survey = this.surveys()[0];
    if (!survey) return undefined;
    const { end, can_manage, voting_rule_label, show_result, status } = survey;
    const canVote = type?.code === 'surveys' && status !== 'canceled' && !show_result;
    const seesResults = type?.code === 'surveys' && show_result;
    return {
      end: formatDate(end, 'DD/MM HH:mm'),
      rule: can_manage ? voting_rule_label : '',
      action: seesResults
        ? ('modules.message.view.see_results' as const)
        : canVote
          ? ('common.to_vote' as const)
          : undefined,
    };
  });

  private readonly nav = inject(Nav);
  private readonly filesProvider = inject(FilesProvider);

  protected async openPicture(event: Event) {
    const tapped = tappedPictures(event, this.store.files(), subjectOf(this.store.message()));
    if (tapped) await this.filesProvider.openGallery(tapped.files, tapped.first);
  }

  /** Asks once more for the message's files, which could not be loaded. */
  protected async openFiles() {
    await this.store.attachments.need();
    await this.filesProvider.openFiles(this.store.files());
  }

  protected async vote() {
    const changed = (surveys: Survey[]) => {
      this.surveys.set(surveys);
      // The platform also says who has voted for which unit.
      void this.store.loaded.refresh();
    };
    await this.nav.modal('message-vote', { surveys: this.surveys, changed }).closed;
    // A vote may count that has had no answer: the user opens the ballot again to see it.
    await this.store.loaded.refresh();
  }
}

function describe(reply: MessageReply | OwnReply): Comment {
  const { id_message_reply, user, description, date, is_owner, files } = reply;
  const isTyped = 'status' in reply;
  const text = description ?? '';
  return {
    id_comment: id_message_reply,
    author: user?.name ?? '',
    avatar: user?.photo,
    text: withPictures(isTyped ? toMarkup(text) : text),
    date,
    when: distance(date),
    me: is_owner,
    status: isTyped ? reply.status : undefined,
    advice: isTyped ? reply.advice : undefined,
    files: files ?? [],
  };
}

/** Markup that shows a text as it was typed. */
function toMarkup(text: string) {
  const element = document.createElement('p');
  element.textContent = text;
  return element.innerHTML;
}

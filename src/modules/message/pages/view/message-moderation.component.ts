/*
 * Draws what a message with a pending moderation needs, and sends the decision. The template
 * narrows down step by step: nothing without `moderation_needed`, then the documents if there are
 * any, then either the reason for somebody who is no administrator or, while the message is open,
 * the resident's data and the decision. The texts and rows are computed from the message in
 * `MessageStore`, so they follow when it is loaded anew. Both buttons end in `moderate`, which may
 * ask back before it hands the message to `MessageProvider`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { type TextKey, TextPipe, findText, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Section } from '@/components/section/section.component';
import { MessageProvider } from '@/modules/message/message.provider';
import { ProbativeDocuments } from '@/modules/user/probative-documents.component';
import { PageProvider } from '@/providers/page.provider';
import { MessageStore } from './message-store';

const SPECIAL = 'modules.message.actions.action.special';
/**
 * Each name is used twice, as a property of `resident_data` and as the last part of a text key, so
 * a new one needs both. The order here is the order of the rows. `as const` keeps the literal
 * names, which lets the compiler check them.
 */
const RESIDENT = ['cpf', 'rg', 'email', 'profession', 'gender', 'unit', 'division', 'portal'] as const;

/** What a message that waits for a decision needs: its documents, the decision itself, or why it waits. */
@Component({
  selector: 'message-moderation',
  imports: [Details, IonButton, ProbativeDocuments, Section, TextPipe],
  template: `
    @if (store.message().moderation_needed) {
      @if (store.message().files_responsible; as documents) {
        @if (documents.length) {
          <q-section icon="document" [title]="'modules.message.view.probative_documents' | t">
            <div class="ion-padding-horizontal">
              <q-probative-documents
                [documents]="documents"
                [id_portal]="store.message().id_portal!"
                [id_message]="store.message().id_message"
                (changed)="store.loaded.refresh()"
              />
            </div>
          </q-section>
        }
      }
      @if (!store.message().is_administrator) {
        @if (store.message().message_moderation; as reason) {
          <p class="notice">{{ reason }}</p>
        }
      } @else if (!store.isClosed()) {
        @if (resident(); as rows) {
          <q-section icon="person" [title]="residentTitle()"><q-details [rows]="rows" /></q-section>
        }
        <div class="decision">
          @if (store.message().waiting_to_complete_registration && !decidesAnyway()) {
            <p>
              {{ 'modules.message.actions.action.special.new_user.waiting_to_complete_registration' | t }}
              {{ 'modules.message.actions.action.special.new_user.confirm_moderate_incomplete_registration' | t }}
            </p>
            <ion-button fill="outline" (click)="decidesAnyway.set(true)">
              {{ 'modules.message.view.moderate' | t }}
            </ion-button>
          } @else {
            <p>
              <strong>{{ texts().title }}</strong>
            </p>
            @if (!store.message().is_special && store.message().message_moderation; as reason) {
              <p>{{ reason }}</p>
            }
            <ion-button color="success" (click)="moderate(true)">{{ texts().approve }}</ion-button>
            <ion-button color="danger" (click)="moderate(false)">{{ texts().refuse }}</ion-button>
          }
        </div>
      }
    }
  `,
  styles: `
    .decision {
      margin: 12px;
      padding: 16px;
      background: var(--surface);
      border: 1px solid var(--line);
      border-radius: var(--radius);
    }
    .decision p {
      margin: 0 0 12px;
      line-height: 1.4;
    }
    ion-button {
      margin-right: 8px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageModeration {
  protected readonly store = inject(MessageStore);
  /** The user decides on a registration that is not complete yet. */
  protected readonly decidesAnyway = signal(false);
  /**
   * Gives the heading and the two button labels. A message that is not special, or has no type,
   * gets the plain question with yes and no; otherwise the texts are looked up by type.
   */
  protected readonly texts = computed(() => {
    const { is_special, special } = this.store.message();
    if (!is_special || !special?.type)
      return { title: t('modules.message.view.allow_others'), approve: t('common.yes'), refuse: t('common.no') };
    // One of a kind that the app has no words for is a request like any other.
    const type = findText(`${SPECIAL}.${special.type}.title`) ? special.type : 'access_device';
    // The type is known only at run time, hence the cast. For 'new_user' and 'approve' the key is
    // "modules.message.actions.action.special.new_user.approve".
    const text = (name: string) => t(`${SPECIAL}.${type}.${name}` as TextKey);
    // Compares the type after the fallback, so a kind without words of its own keeps the ordinary
    // title even while documents are awaited.
    const title = this.isAboutDocuments() && type === 'new_user' ? 'supporting_documents_title' : 'title';
    return { title: text(title), approve: text('approve'), refuse: text('refuse') };
  });
  /**
   * Needs no check of the type, because the template shows this title only together with the rows
   * of `resident`, which exist for 'new_user' alone.
   */
  protected readonly residentTitle = computed(() =>
    t(`${SPECIAL}.new_user.${this.isAboutDocuments() ? 'supporting_documents_user_data_title' : 'user_data_title'}`),
  );
  protected readonly resident = computed(() => {
    const { special, resident_data } = this.store.message();
    // Undefined hides the whole section. An empty array would not do, as it is truthy and the
    // template would draw a section without rows.
    if (special?.type !== 'new_user' || !resident_data) return undefined;
    // A row is made for each name, also where the resident has given no value.
    return RESIDENT.map(name => ({ label: t(`${SPECIAL}.new_user.${name}`), value: resident_data[name] }));
  });

  /**
   * Both parts have to hold: the moderation waits for the approval of documents, and the message
   * has a status for them. It is declared after the fields that use it, which works because a
   * computed runs only when it is read.
   */
  private readonly isAboutDocuments = computed(() => {
    const { responsible_moderation_status, status_supporting_documents } = this.store.message();
    return responsible_moderation_status === 'waiting_supporting_documents_approval' && !!status_supporting_documents;
  });
  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);

  protected async moderate(approve: boolean) {
    const documents = this.store.message().files_responsible ?? [];
    // One entry with a missing or empty file list is enough: of two entries with 1 and 0 files,
    // the second leads to the question. Without any entries `some` gives false and nothing is
    // asked.
    const lacksFiles = documents.some(({ files }) => !files?.length);
    const question = {
      title: t('modules.message.view.missing_probative_files_to_attach'),
      yes: t('modules.message.view.moderate_anyway'),
      no: t('common.cancel'),
    };
    // Asked before a refusal as well as before an approval. Answering no leaves the message
    // undecided, and the buttons stay.
    if (lacksFiles && !(await this.pageProvider.confirm(question))) return;
    // The message is read again here, not kept from before the question, so what is sent is what
    // the store holds after the answer.
    await this.messageProvider.sendToModerate(this.store.message(), approve);
  }
}

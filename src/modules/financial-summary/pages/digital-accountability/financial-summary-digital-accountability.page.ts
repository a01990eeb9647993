/*
 * Lists the folders of the portal as cards, each with buttons for what the user may do with it.
 * Folders and configuration are loaded independently and meet in `folders`, so cards can appear
 * with the view button alone and gain the others later. Viewing records the access before it opens
 * anything; commenting reads the month's comments afresh before its modal opens. Both wait for the
 * platform and stop if the user has left the page by then.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom } from 'rxjs';
import { openAddress } from '@/app/device';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import type { Comment } from '@/components/comment/bubble.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { type BudgetCommentSet, isUnsent, mapComments } from '@/modules/financial-summary/budget-comments';
import { type AccountabilityFolder, monthOf } from '@/modules/financial-summary/folders';
import { showPrivacyNotice } from '@/modules/financial-summary/privacy-notice';
import { ApiProvider, path } from '@/providers/api.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { FilesProvider } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/**
 * The names are repeated as texts in the request for the configuration; a flag that is not listed
 * there would not be asked for. A missing flag counts as no permission.
 */
interface BudgetConfig {
  has_access_reportandopinion_digital_accountability?: boolean;
  has_access_comment_digital_accountability?: boolean;
}

/** The accounting papers of the condominium, in one folder for each month. */
@Component({
  selector: 'financial-summary-digital-accountability-page',
  imports: [Header, IonButton, IonCard, IonCardHeader, IonCardTitle, IonContent, IonIcon, Pending, Refresher, TextPipe],
  template: `
    <q-header [title]="'modules.financial-summary.digital_accountability' | t" />
    <ion-content>
      <q-refresher />
      @for (folder of folders(); track folder.id) {
        <ion-card>
          <ion-card-header>
            <ion-card-title role="heading" aria-level="2">
              <ion-icon name="attach" aria-hidden="true" />{{ folder.title }}
            </ion-card-title>
          </ion-card-header>
          <div>
            @for (action of folder.actions; track action.icon) {
              <ion-button size="small" fill="clear" (click)="action.run()">
                <ion-icon slot="start" aria-hidden="true" [name]="action.icon" />{{ action.text }}
              </ion-button>
            }
          </div>
        </ion-card>
      } @empty {
        <q-pending canRetry [of]="found" emptyIcon="stats" [empty]="'modules.financial-summary.common.empty' | t" />
      }
    </ion-content>
  `,
  styles: `
    ion-card-title ion-icon {
      margin-inline-end: 8px;
      vertical-align: -2px;
    }
    div {
      display: flex;
      flex-wrap: wrap;
      padding: 4px;
    }
    /* Two stand side by side on a small phone, too. */
    div ion-button {
      --padding-start: 10px;
      --padding-end: 10px;

      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryDigitalAccountabilityPage {
  private readonly api = inject(ApiProvider);
  private readonly configLoader = inject(ConfigLoader);
  private readonly filesProvider = inject(FilesProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  /**
   * The template also gives this loader to `q-pending`, which takes the place of the cards as long
   * as there are none.
   */
  protected readonly found = load(() =>
    this.api.getWithCache<AccountabilityFolder[] | null>(
      path`portal/${this.session.idPortal()!}/report/digital_accountability`,
    ),
  );
  private readonly config = load(() =>
    this.configLoader.load<{ budget?: BudgetConfig }>({
      budget: ['has_access_reportandopinion_digital_accountability', 'has_access_comment_digital_accountability'],
    }),
  );
  /**
   * Calls `actionsFor`, which reads the configuration, so the buttons are worked out again when
   * that arrives. A null answer becomes undefined, which the template treats like an empty list.
   */
  protected readonly folders = computed(() =>
    this.found.value()?.map(folder => ({ id: folder.id, title: monthOf(folder), actions: this.actionsFor(folder) })),
  );

  /** The comments on each folder as the user has left them: what could not be sent is still there later. */
  private readonly comments = new Map<AccountabilityFolder['id'], Comment[]>();

  constructor() {
    showPrivacyNotice({ again: true });
  }

  /**
   * Each permission needs two yeses: the flag in the configuration and the folder's own. With the
   * comment flag on but `can_comment` false, the entry is false and the filter at the end drops
   * it. The template tracks the buttons by `icon`, so no two actions of a folder may share one.
   */
  private actionsFor(folder: AccountabilityFolder) {
    const budget = this.config.value()?.budget;
    const canComment = budget?.has_access_comment_digital_accountability && folder.can_comment;
    const canApprove = budget?.has_access_reportandopinion_digital_accountability && folder.can_approve;
    return [
      { text: text('view'), icon: 'open', run: () => this.view(folder) },
      canComment && { text: text('comment'), icon: 'chatbubbles', run: () => this.comment(folder) },
      canApprove && {
        text: t('modules.financial-summary.opinion'),
        icon: 'thumbs-up',
        run: () => this.nav.modal('digital-accountability-approve-modal', { folder }),
      },
      canApprove && {
        text: text('access_report'),
        icon: 'mail',
        // A tap beside this modal does not close it.
        run: () => this.nav.modal('digital-accountability-modal', { folder }, { backdropDismiss: false }),
      },
    ].filter(action => !!action);
  }

  /**
   * Without a link there is nothing to choose and the folder opens at once. Copying the link does
   * not go through `open`, so it leaves no record of access.
   */
  private view(folder: AccountabilityFolder) {
    const { document_link: link } = folder;
    if (!link) return this.open(folder);
    return this.pageProvider.showActions(text('choose_option'), [
      { text: text('view'), icon: 'open', run: () => this.open(folder) },
      { text: text('copy_link'), icon: 'copy', run: () => this.pageProvider.copy(link) },
    ]);
  }

  /** The platform keeps a record of who has opened a folder. */
  private async open({ id, id_portal, id_file, document_link }: AccountabilityFolder) {
    // A folder with neither file nor link has nothing to open, so no access is recorded for it.
    if (id_file || document_link) {
      const access = path`digital-accountability/${id}/register-access?id_portal=${this.session.idPortal()!}`;
      // The order matters: if the record fails, nothing is opened. Leaving the page during the
      // wait ends it here, too, though the access is recorded by then.
      if ((await this.pageProvider.waitFor(this.api.post(access))) === undefined || this.nav.isLeft) return;
    }
    // The file goes before the link when a folder has both. Its address takes the portal from the
    // folder, whereas the record above takes it from the session.
    if (id_file) await this.filesProvider.openFile(path`digital-accountability/${id}/file?id_portal=${id_portal}`);
    else await openAddress(document_link, '_blank');
  }

  /**
   * Comments belong to a year and month on the platform, but what is kept here goes by the
   * folder's id.
   */
  private async comment({ id, year, month }: AccountabilityFolder) {
    const api = path`portal/${this.session.idPortal()!}/budget/comment`;
    const params = { year, month };
    // Used for the first reading and handed to the modal as well, so both ask for the same month.
    const reload = async () =>
      mapComments((await firstValueFrom(this.api.get<BudgetCommentSet | null>(api, params)))?.month);
    // A failed reading opens no modal, while an empty list does, as an empty array is truthy.
    const read = await this.pageProvider.waitFor(reload());
    if (!read || this.nav.isLeft) return;
    // Of the comments kept from last time only the unsent ones are added, because the sent ones
    // come with the new reading and would appear twice. With five read and four kept, one of them
    // unsent, the list has six.
    const comments = [...read, ...(this.comments.get(id) ?? []).filter(isUnsent)];
    // The map and the modal get the same array, so whatever is added to it in place is found here
    // the next time; a copy for either would break that.
    this.comments.set(id, comments);
    this.nav.modal('CommentModal', { comments, api, params, reload });
  }
}

/**
 * Lists the allowed names instead of taking any string, so a mistyped one fails to compile.
 */
const text = (name: 'view' | 'comment' | 'access_report' | 'choose_option' | 'copy_link') =>
  t(`modules.financial-summary.pages.digital-accountability.${name}`);

/*
 * Gathers what a month's comments are about, for two lists that open and close: one of accounts,
 * one of transactions. `subjects` reduces the loaded comments to one entry for each account or
 * transaction, and `toggle` looks up the list of a part by its `kind`. The kinds in `parts`
 * therefore have to be the same words as the keys of `subjects`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { PageProvider } from '@/providers/page.provider';
import { type BudgetComment, type MonthComments, aboutTransaction } from './budget-comments';
import type { BalanceMonth } from './ledger';
import { LedgerComments } from './ledger-comments.component';
import { FinancialSummaryOpinion } from './opinion.component';

/** What people think of a month's accounts: the opinions of those who check them, and everybody's comments. */
@Component({
  selector: 'q-month-opinions',
  imports: [FinancialSummaryOpinion, IonIcon, IonItem, IonLabel, IonList, LedgerComments, Pending, Section, TextPipe],
  templateUrl: './month-opinions.component.html',
  styles: `
    .subject {
      --padding-start: 56px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MonthOpinions {
  readonly month = input.required<BalanceMonth>();
  /** Whether the user may see the opinions. */
  readonly has_approval = input(false);
  /** Without them nobody may comment. */
  readonly comments = input<MonthComments>();

  /** Each opens a list of what has been commented on. */
  protected readonly parts = [
    {
      kind: 'general_ledger_account',
      icon: 'file-tray-full',
      title: t('modules.financial-summary.components.opinion.accounts'),
      isOpen: signal(false),
    },
    {
      kind: 'general_ledger_transaction',
      icon: 'cash',
      title: t('modules.financial-summary.components.opinion.transactions'),
      isOpen: signal(false),
    },
  ] as const;
  /**
   * A kind that has not been loaded stays undefined instead of turning into an empty list, and so
   * does everything when `comments` is not given.
   */
  protected readonly subjects = computed(() => {
    const { general_ledger_account, general_ledger_transaction } = this.comments()?.loaded.value() ?? {};
    return {
      general_ledger_account: general_ledger_account && subjectsOf(general_ledger_account),
      general_ledger_transaction: general_ledger_transaction && subjectsOf(general_ledger_transaction),
    };
  });

  private readonly pageProvider = inject(PageProvider);

  /**
   * The signal is flipped before it is read, so the notice about an empty list comes on opening
   * and not on closing.
   */
  protected toggle({ kind, isOpen }: (typeof this.parts)[number]) {
    isOpen.update(open => !open);
    if (isOpen() && !this.subjects()[kind]?.length)
      void this.pageProvider.showAlert(t('modules.financial-summary.components.opinion.empty_comments'));
  }
}

/** What the comments are about, each once. */
function subjectsOf(comments: BudgetComment[]) {
  // A comment that carries a transaction is put under it even if it has an account, too; the
  // account is only used where there is no transaction.
  const subjects = comments.map(({ general_ledger_transaction: transaction, general_ledger_account: account }) =>
    transaction
      ? {
          id: transaction.id_general_ledger_transaction,
          title: transaction.description,
          about: aboutTransaction(transaction),
        }
      : {
          id: account?.id_general_ledger_account,
          title: account?.name,
          about: { id_general_ledger_account: account?.id_general_ledger_account },
        },
  );
  // Keeps the first entry of each id: with ids 4, 9, 4 the third one finds itself at index 0
  // instead of 2 and drops out. Entries without an id, as from a comment with neither transaction
  // nor account, go as well.
  return subjects.filter(({ id }, i) => id && subjects.findIndex(other => isSameId(other.id, id)) === i);
}

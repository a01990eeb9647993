import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonList } from '@ionic/angular/ion-list';
import { isSet } from '@/app/flag';
import { DatePipe, MoneyPipe } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type MonthComments, aboutTransaction } from './budget-comments';
import type { GeneralLedgerGroup, GeneralLedgerTransaction } from './ledger';
import { LedgerComments } from './ledger-comments.component';
import { LedgerProvider, fileLabel } from './ledger.provider';

/** What went through an account in one month, posting by posting, with its invoices and receipts. */
@Component({
  selector: 'q-ledger-transactions',
  imports: [DatePipe, InfiniteScroll, IonButton, IonIcon, IonList, LedgerComments, MoneyPipe, TextPipe],
  templateUrl: './ledger-transactions.component.html',
  styleUrl: './ledger-transactions.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LedgerTransactions {
  readonly group = input.required<GeneralLedgerGroup>();
  /** The divisions to which the page is narrowed, by their ids: "3,7". */
  readonly id_divisions = input<string>();
  /** Without them nobody may comment. */
  readonly comments = input<MonthComments>();

  protected readonly api = path`portal/${inject(SessionProvider).idPortal()!}/general_ledger_transaction/list_transactions`;
  protected readonly params = computed(() => {
    const { id: id_group, year, month, type } = this.group();
    return { id_group, id_divisions: this.id_divisions() ?? '', year, month, type: type ?? '', page_size: 30 };
  });
  protected readonly transactions = signal<GeneralLedgerTransaction[]>([]);
  protected readonly rows = computed(() =>
    this.transactions().map(transaction => ({
      ...transaction,
      transaction,
      hasFiles: isSet(transaction.has_file),
      badges: (transaction.files ?? []).map(file => ({ file, label: fileLabel(file) })),
      about: aboutTransaction(transaction, this.group().title),
    })),
  );

  protected readonly ledgerProvider = inject(LedgerProvider);
  private readonly nav = inject(Nav);

  protected openFiles(transaction: GeneralLedgerTransaction) {
    const title = t('modules.financial-summary.pages.group-view.title');
    this.nav.modal('financial-summary-group-view', { type: 'files', tab: 'files', transaction, data: { title } });
  }
}

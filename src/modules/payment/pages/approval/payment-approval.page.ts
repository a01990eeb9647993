/*
 * Lists a portal's payments for a span of days and sends the decisions on them. The search form
 * changes the list only through `search`, which stores a filter in `lastSearch`; `filter` falls
 * back to the usual span until then, and `payments` is loaded from it. A decision goes through a
 * prompt for a commentary, then to the platform, and its outcome is told in an alert. Attachments
 * and the history are opened from the payment at hand.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import dayjs from 'dayjs';
import { clock } from '@/app/clock';
import { DatePipe, formatDate, formatMoney, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import type { ApprovalPayment, ApprovalPaymentDocument } from '@/modules/payment/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { PageProvider, getErrorMessage } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { DivisionProvider } from '@/providers/structure.provider';
import { PaymentCard } from './payment-card.component';

/** The decision that leads to each status: its code at the platform, and its name in the texts. */
const decisions = {
  pending: { code: 0, name: 'remove' },
  approved: { code: 1, name: 'approve' },
  rejected: { code: 2, name: 'reject' },
} as const;

interface ApprovalPaymentFilter {
  id_portal: number;
  /** Days, both included. */
  start_date: string;
  /**
   * By default fourteen days after the start: from the 1st to the 15th, which makes fifteen days
   * in all.
   */
  end_date: string;
  /** With those that have been decided on. */
  processed: boolean;
  /**
   * Set only for the first list, to the code of `pending`. A search leaves it out.
   */
  status_approval?: 0;
  /**
   * Null when the search is not limited to one division.
   */
  id_division?: number | null;
}

/** Where the management approves the condominium's payments, and rejects them. */
@Component({
  selector: 'payment-approval-page',
  imports: [
    DatePipe,
    Fields,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    ItemButton,
    ItemDate,
    ItemGroup,
    NgTemplateOutlet,
    PaymentCard,
    Pending,
    ReactiveFormsModule,
    Refresher,
    TextPipe,
  ],
  templateUrl: './payment-approval.page.html',
  styles: `
    h2 {
      margin: 0 0 12px;
      font-size: 1.05rem;
      font-weight: 650;
    }
    .cards {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 19rem), 1fr));
      gap: 12px;
    }
    /* High enough for the page to scroll to what a search has found, however little it is. */
    .below {
      min-height: 100vh;
      padding-top: 16px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PaymentApprovalPage {
  protected readonly dates = ['start_date', 'end_date'] as const;
  private readonly now = clock(60_000);
  /**
   * A text, so what depends on it is computed anew only when the day changes and not whenever the
   * clock moves on.
   */
  private readonly today = computed(() => dayjs(this.now()).format('YYYY-MM-DD'));
  /** The next two weeks: what is listed at first, and what an empty date in the search stands for. */
  protected readonly usual = computed(() => ({
    start_date: this.today(),
    end_date: dayjs(this.today()).add(14, 'day').format('YYYY-MM-DD'),
  }));
  protected readonly showForm = signal(false);
  /**
   * Empty dates may be '' or null, and both fall back to the usual ones. An empty division stands
   * for all of them.
   */
  protected readonly searchForm = inject(NonNullableFormBuilder).group({
    end_date: '' as string | null,
    start_date: '' as string | null,
    processed: false,
    id_division: '' as number | '',
  });

  private readonly id_portal = inject(SessionProvider).idPortal()!;
  /**
   * Once set, it replaces the usual filter as a whole: the span then stays as searched, even when
   * the day changes.
   */
  private readonly lastSearch = signal<ApprovalPaymentFilter | undefined>(undefined);
  /** What the list shows. Trying again and reloading ask for the same. */
  private readonly filter = computed(
    (): ApprovalPaymentFilter =>
      this.lastSearch() ?? { id_portal: this.id_portal, ...this.usual(), processed: true, status_approval: 0 },
  );
  /**
   * `api` is initialised further down. The function may use it because it reads the field when
   * called, not when it is defined.
   */
  protected readonly payments = load(
    filter => this.api.get<ApprovalPayment[] | null>('approval_payment', filter),
    this.filter,
  );
  /**
   * Taken from the filter in force, so it describes what is listed and not what is being typed
   * into the form.
   */
  protected readonly period = computed(() => {
    const { start_date, end_date } = this.filter();
    return joinTexts([formatDate(start_date), formatDate(end_date)]);
  });

  protected readonly divisions = load(() => this.divisionProvider.findAll(this.id_portal));
  protected readonly fields = computed((): Field<typeof this.searchForm.value>[] => {
    const divisions = (this.divisions.value() ?? []).map(({ id_division: code, name: label }) => ({ code, label }));
    return [
      {
        name: 'id_division',
        label: t('modules.financial-summary.pages.payment-approval.division'),
        options: [
          { code: '', label: t('modules.financial-summary.pages.payment-approval.all_divisions') },
          ...divisions,
        ],
        // Zero hides the choice: while the divisions are loading, and when there are none.
        shown: () => divisions.length,
      },
      { name: 'processed', label: t('modules.financial-summary.pages.payment-approval.processed'), type: 'toggle' },
    ];
  });

  /**
   * The form's values as a signal, for the computed values below. `valueChanges` is silent until
   * the first change, hence the initial value.
   */
  private readonly searched = toSignal(this.searchForm.valueChanges, { initialValue: this.searchForm.value });
  /**
   * Each date falls back by itself: with only the end filled in, the search starts today.
   */
  private readonly wanted = computed(() => ({
    end_date: this.searched().end_date || this.usual().end_date,
    start_date: this.searched().start_date || this.usual().start_date,
  }));
  /**
   * Compares texts, which works because year, month and day stand in this order. One and the same
   * day is allowed. An end before today with an empty start counts as reversed, since the start is
   * then today.
   */
  protected readonly isReversed = computed(() => this.wanted().start_date > this.wanted().end_date);
  protected readonly message = getErrorMessage;

  /**
   * Reading it throws when the template has no `#results`, so that element must not depend on a
   * condition that can be false during a search.
   */
  private readonly results = viewChild.required<ElementRef<HTMLElement>>('results');
  private readonly api = inject(ApiProvider);
  private readonly divisionProvider = inject(DivisionProvider);
  private readonly filesProvider = inject(FilesProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);

  protected search() {
    if (this.isReversed()) return;
    const { processed, id_division } = this.searchForm.getRawValue();
    // A new object each time, so a search with unchanged values still counts as a change of the
    // signal.
    this.lastSearch.set({
      id_portal: this.id_portal,
      ...this.wanted(),
      processed,
      id_division: id_division || null,
    });
    // Scrolls at once, without waiting for the answer.
    this.results().nativeElement.scrollIntoView({ behavior: 'smooth' });
  }

  /**
   * Asks for the commentary first; `decide` runs only when the prompt is accepted. The status
   * `pending` takes a decision back: it sends code 0 and shows the text `status_remove`.
   */
  protected async send(payment: ApprovalPayment, status: ApprovalPayment['status']) {
    const { code, name } = decisions[status];
    const note = `${t('modules.financial-summary.pages.payment-approval.process')}: ${payment.process_number}`;
    const decide = async (commentary: string) => {
      const request = this.api.put<{ occurrence: string }[] | null>(
        path`approval_payment?id_portal=${this.id_portal}`,
        { ...payment, status_approval: code, commentary },
      );
      // Undefined means that the request failed. Null is a valid answer without content, so the
      // test below must stay strict.
      const answer = await this.pageProvider.waitFor(request, { failed: { note } });
      if (answer === undefined) {
        // The decision may count although its answer got lost.
        void this.payments.refresh();
        return false;
      }
      // Passes a copy with the new status next to the payment, which itself stays unchanged.
      void this.nav.reload(payment, { ...payment, status });
      // The platform's own words come first. The general text steps in when the answer is null, an
      // empty list or lacks an `occurrence`.
      const outcome = answer?.[0]?.occurrence ?? t('modules.financial-summary.common.success');
      void this.pageProvider.showAlert(joinTexts([outcome, note], ' | '), t('common.pages.payment'), t('common.ok'));
      return true;
    };
    await this.pageProvider.prompt({
      title: t('modules.financial-summary.pages.payment-approval.commentary'),
      message: joinTexts(
        [
          t(`modules.financial-summary.pages.payment-approval.status_${name}`),
          formatMoney(payment.value, 2, true),
          payment.supply,
        ],
        '\n',
      ),
      placeholder: '...',
      yes: t('common.send'),
      accept: decide,
    });
  }

  /**
   * Offers one action for each document, and a file is requested only when its action is run.
   * Missing documents count as an empty list.
   */
  protected async options({ documents }: ApprovalPayment) {
    const open = ({ id_document, id_catalog }: ApprovalPaymentDocument) =>
      this.filesProvider.openFile(
        path`approval_payment/file?id_portal=${this.id_portal}&id_document=${id_document}&id_catalog=${id_catalog}`,
      );
    await this.pageProvider.showActions(
      t('common.attachments'),
      (documents ?? []).map(document => ({
        text: joinTexts([document.title, document.extension], ''),
        icon: 'document',
        run: () => open(document),
      })),
    );
  }

  /**
   * Hands over the payment as it was loaded: the history shown is as old as the list.
   */
  protected showHistory(payment: ApprovalPayment) {
    this.nav.modal('payment-approval-history', { payment });
  }
}

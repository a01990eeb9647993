/*
 * Loads the opinions on the month in `data` and lets the user answer. What was read stays in
 * `opinions`, while `rows` is a copy that may be changed ahead of the platform. `send` changes the
 * copy first, then posts to the same path that the list is read from, and puts the old row back if
 * that fails. A newly read list replaces the copy and is announced through `updateShowPrintBtn`.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, linkedSignal, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { DatePipe } from '@/app/format';
import { load } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { Pending } from '@/components/pending/pending.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { Section } from '@/components/section/section.component';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Period } from './budget-comments';

/**
 * One person's answer for the month. `canceled` is also the word that `send` posts to take an
 * opinion back.
 */
interface BudgetOpinion {
  opinion: 'waiting' | 'approved' | 'rejected' | 'canceled';
  date?: string | null;
  /** The signed-in user's own. */
  me?: boolean;
  user?: { name: string; photo?: string } | null;
}

/** What those who check a month's accounts think of them. They give their own opinion here, too. */
@Component({
  selector: 'q-financial-summary-opinion',
  imports: [
    Avatar,
    DatePipe,
    IonBadge,
    IonButton,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    Pending,
    PortalLabel,
    Section,
    TextPipe,
  ],
  templateUrl: './opinion.component.html',
  styles: `
    .answers {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
      margin-top: 8px;
    }
    ion-badge {
      margin-top: 6px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FinancialSummaryOpinion {
  /** The month in question. */
  readonly data = input.required<Period>();
  /** Says that somebody is asked for an opinion, each time that this has been read. */
  readonly updateShowPrintBtn = output<true>();

  /**
   * Depends on `data`, so another month brings another request.
   */
  protected readonly opinions = load(
    ({ year, month }) => this.api.get<BudgetOpinion[] | null>(this.path(), { year, month }),
    this.data,
  );
  /**
   * Can be written to like a plain signal, but starts over from the platform's list whenever
   * `opinions` has a new value.
   */
  protected readonly rows = linkedSignal(() => this.opinions.value());

  protected readonly answers = [
    {
      opinion: 'approved',
      icon: 'thumbs-up',
      color: 'success',
      give: t('modules.financial-summary.components.opinion.to_approve'),
      given: t('modules.financial-summary.components.opinion.approved'),
    },
    {
      opinion: 'rejected',
      icon: 'thumbs-down',
      color: 'danger',
      give: t('modules.financial-summary.components.opinion.to_disapprove'),
      given: t('modules.financial-summary.components.opinion.disapproved'),
    },
  ] as const;

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  constructor() {
    // An empty list counts as read and is announced; null or undefined is not.
    effect(() => this.opinions.value() && this.updateShowPrintBtn.emit(true));
  }

  /** Gives an opinion, or takes it back when it is the one that the user has given. */
  protected async send(row: BudgetOpinion, wanted: 'approved' | 'rejected'): Promise<void> {
    // With `approved` in the row, pressing approve again sends `canceled`, while pressing reject
    // sends `rejected` straight away, without a cancellation in between.
    const opinion = row.opinion === wanted ? 'canceled' : wanted;
    const date = opinion === 'canceled' ? null : new Date().toISOString();
    // A new object, because `row` has to stay as it was to be put back, and because `replace`
    // tells rows apart by identity.
    const given: BudgetOpinion = { ...row, opinion, date };
    this.replace(row, given);
    const { year, month } = this.data();
    const answer = await this.pageProvider.waitFor(this.api.post(this.path(), { year, month, opinion }));
    // Only undefined counts as failure. An opinion that was given ends at the next line; one taken
    // back gets a notice, and both it and a failure go on to the refresh.
    if (answer === undefined) this.replace(given, row);
    else if (opinion !== 'canceled') return;
    else void this.pageProvider.showToast(t('modules.financial-summary.components.opinion.canceled'));
    // Where the answer got lost, the platform may have the opinion all the same.
    await this.opinions.refresh();
  }

  private path() {
    return path`portal/${this.session.idPortal()!}/budget/approval`;
  }

  private replace(row: BudgetOpinion, now: BudgetOpinion) {
    // If the list has been read again in the meantime, no row is the same object any more and the
    // newer list is left as it is.
    this.rows.update(rows => rows?.map(one => (one === row ? now : one)));
  }
}

import { type WritableSignal, inject, linkedSignal } from '@angular/core';
import { map } from 'rxjs';
import { type Loaded, load } from '@/app/load';
import { t } from '@/app/texts';
import type { Comment } from '@/components/comment/bubble.component';
import { ApiProvider, path } from '@/providers/api.provider';
import { Answer } from '@/providers/cache.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { GeneralLedgerTransaction } from './ledger';

type Id = number | string;

/** What a comment is about: a posting, else an account, else all of the month. */
export interface Subject {
  id_general_ledger_account?: Id | null;
  id_general_ledger_transaction?: Id | null;
}

export interface BudgetComment extends Subject {
  id_comment: number;
  comment: string;
  created_at: string;
  /** Written by the signed-in user. */
  me?: boolean;
  user?: { name: string; photo?: string } | null;
  general_ledger_account?: { id_general_ledger_account: Id; name: string };
  general_ledger_transaction?: GeneralLedgerTransaction;
}

/** What people say about the accounts of one month. */
export interface BudgetCommentSet {
  month?: BudgetComment[];
  general_ledger_account?: BudgetComment[];
  general_ledger_transaction?: BudgetComment[];
}

export interface Period {
  year: number | string;
  month: number | string;
}

/** Comments on the accounts as `CommentModal` shows them. */
export const mapComments = (comments?: BudgetComment[] | null): Comment[] =>
  (comments ?? []).map(({ id_comment, comment, created_at, me, user }) => ({
    id_comment,
    author: me ? t('common.me') : (user?.name ?? ''),
    avatar: user?.photo,
    me: !!me,
    text: comment,
    date: created_at,
  }));

/** What goes along with a comment on a posting; `title` is the account's. */
export const aboutTransaction = (transaction: GeneralLedgerTransaction, title?: string) => ({
  id_general_ledger_transaction: transaction.id_general_ledger_transaction,
  id_general_ledger_account: transaction.id_general_ledger_account || null,
  date_transaction: transaction.date_transaction || null,
  value: transaction.value || null,
  description: transaction.description || null,
  title: title || null,
});

/**
 * The comments on the accounts of a month, read once for all pages and buttons that show some of them:
 * `new MonthComments(() => this.month())` in a page, which hands it on to those that it opens.
 */
export class MonthComments {
  readonly api = path`portal/${inject(SessionProvider).idPortal()!}/budget/comment`;
  readonly loaded: Loaded<BudgetCommentSet>;

  /** By what they are about. What the user wrote and could not send stays when they come anew. */
  private readonly threads: WritableSignal<Map<string, Comment[]>>;

  constructor(readonly month: () => Period | undefined) {
    const client = inject(ApiProvider);
    this.loaded = load(({ year, month }) => {
      const answers = client.getWithCache<BudgetCommentSet | null>(this.api, { year, month });
      // Where nobody has said anything the answer may be empty.
      return answers.pipe(map(({ value, stored }) => new Answer<BudgetCommentSet>({ month: [], ...value }, stored)));
    }, month);
    this.threads = linkedSignal<BudgetCommentSet | undefined, Map<string, Comment[]>>({
      source: this.loaded.value,
      computation: (set, before) => {
        const threads = new Map<string, Comment[]>();
        const add = (key: string, comments: Comment[]) => threads.set(key, [...(threads.get(key) ?? []), ...comments]);
        for (const about of [set?.month, set?.general_ledger_account, set?.general_ledger_transaction])
          for (const comment of about ?? []) add(keyOf(comment), mapComments([comment]));
        for (const [key, comments] of before?.value ?? []) add(key, comments.filter(isUnsent));
        return threads;
      },
    });
  }

  /** The comments on something: always the same list until they come anew. */
  on(subject: Subject): Comment[] {
    const threads = this.threads();
    const key = keyOf(subject);
    if (!threads.has(key)) threads.set(key, []);
    return threads.get(key)!;
  }

  /** Reads all comments anew, and gives those on something, without what the user is still sending. */
  async reload(subject: Subject): Promise<Comment[]> {
    await this.loaded.reload();
    if (this.loaded.error()) throw this.loaded.error();
    return this.on(subject).filter(({ status }) => !status);
  }

  /**
   * Takes over what the user has written about something. All comments come anew if that is unknown, or there is some. The
   * rest stays as it is here: newer comments may have come in while the user was reading.
   */
  follow(subject: Subject, left?: Comment[]): void {
    const written = left?.filter(({ id_comment }) => !id_comment);
    if (written) {
      const others = this.on(subject).filter(({ id_comment }) => id_comment);
      this.threads.update(threads => new Map(threads).set(keyOf(subject), [...others, ...written]));
    }
    if (!written || written.length) void this.loaded.refresh();
  }
}

export const isUnsent = ({ status }: Comment) => status === 'error';

const keyOf = ({ id_general_ledger_transaction, id_general_ledger_account }: Subject) =>
  id_general_ledger_transaction
    ? `transaction:${id_general_ledger_transaction}`
    : id_general_ledger_account
      ? `account:${id_general_ledger_account}`
      : '';

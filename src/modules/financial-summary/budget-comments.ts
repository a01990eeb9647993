import { t } from '@/app/texts';
import type { Comment } from '@/components/comment/bubble.component';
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

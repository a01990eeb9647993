// Polls: those of a message, and the votes on an assembly's agenda. The platform may leave out what is optional.
import type { Flag } from '@/app/flag';

export interface Survey {
  id_survey: number;
  /** Names the realtime channel of an assembly's vote. */
  uuid?: string;
  /** The question. */
  subject: string;
  description?: string;
  /** Any other type than "multiple" takes one option. */
  type?: 'multiple' | (string & {});
  /** The most options that one vote may hold. Below 1 there is no limit. */
  maximum_options?: number;
  status?: 'scheduled' | 'ongoing' | 'closed' | 'canceled';
  /** "unit" when people vote for their units, which are in `units`. */
  voting_rule?: string;
  voting_rule_label?: string;
  end?: string;
  can_vote?: boolean;
  me_voted?: boolean;
  change_vote?: boolean;
  /** The results are out, and stand in place of the ballot. */
  show_result?: boolean;
  can_manage?: boolean;
  can_comment?: Flag;
  units?: string[];
  votedUnits?: { unit: string; name?: string; date_time?: string }[];
  items?: SurveyItem[] | null;
  result?: SurveyResult | null;
}

export interface SurveyItem {
  id_survey_item: number;
  option: string;
  /** The user's choice so far. The platform does not know it. */
  selected?: boolean;
  /** In an assembly: the option's share, and the units that chose it. */
  result?: { pct: number | string; units: { name: string; fraction: number | string }[] };
}

/** Shares are fractions of 1. */
interface SurveyResult {
  items?: {
    option?: string;
    percent?: number;
    votes?: { nameWithUnit: string }[];
    pct_fraction?: number;
  }[];
  amount_voted?: number;
  percent_voted: number;
  amount_not_voted?: number;
  percent_not_voted?: number;
  fraction_voted?: number;
  fraction_percent_voted?: number;
}

/** What is sent to vote: the chosen options in the ballot's order. */
export type SurveyVote = Pick<SurveyItem, 'id_survey_item'>[];

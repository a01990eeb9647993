// Messages and what belongs to them. The platform may leave out everything that is optional here.
import { type Flag, isSet } from '@/app/flag';
import { t } from '@/app/texts';
import type { Survey } from '@/modules/survey/records';
import type { ProbativeDocument } from '@/modules/user/records';
import type { Attachment } from '@/providers/files.provider';
import type { CustomForm } from '../task-form/records';

/** A person as messages name people. */
export interface MessagePerson {
  id_user: number;
  name: string;
  photo?: string;
}

/**
 * A message of the portal: a post, an official notice, a poll, a request that waits for the management's word, or a task
 * of a workflow. Lists hold a part of its fields.
 */
export interface Message {
  id_message: number;
  id_portal?: number;
  id_message_type?: number;
  /** A poll has the code "surveys". */
  type?: { code?: string; name?: string; title?: string };
  subject?: string;
  /** Markup, like `body`, which stands above it. */
  description?: string;
  body?: string;
  created?: string;
  owner?: MessagePerson;
  is_owner?: boolean;
  files?: Attachment[];
  /** The category of a message to a service provider. */
  to_gestor_portal?: { portal_provider_category?: { category?: { title?: string } } };

  status?: { code?: string; name?: string };
  can_edit?: boolean;
  can_reopen?: boolean;
  can_reply?: Flag;
  is_administrator?: boolean;
  is_syndic_administrator_admin_or_portal_employee?: boolean;

  is_user_starred?: boolean;
  fixed?: Flag;
  /** Until when the user has put it off, or merely whether. */
  snooze_datetime?: string | boolean | null;
  following?: { is_user_following?: boolean; followers?: MessagePerson[] };
  extra?: { snooze?: Partial<Record<SnoozeTime, SnoozeOption>> };

  priority?: unknown;
  gut?: GutScore;
  priority_text?: string;
  user_responsible?: MessagePerson | null;
  /** Of a task: when its current step begins. */
  deadline?: string | null;
  end_deadline?: string | null;
  duration?: string | null;

  moderation_needed?: boolean;
  /** A request that is approved, or refused with a reason. */
  is_special?: boolean;
  special?: { type?: string };
  /** Why an ordinary message waits. */
  message_moderation?: string;
  responsible_moderation_status?: string;
  status_supporting_documents?: unknown;
  waiting_to_complete_registration?: boolean;
  resident_data?: Partial<
    Record<'cpf' | 'rg' | 'email' | 'profession' | 'gender' | 'unit' | 'division' | 'portal', string>
  >;
  files_responsible?: ProbativeDocument[];

  /** The first one stands for the message in lists. */
  surveys?: Survey[];

  task?: MessageTask;
  step?: TaskStep;
  steps_can_move_to?: TaskStep[];
  /** What is to be filled in at this step. The values are the task's `custom_fields`. */
  custom_form?: CustomForm | null;
  /** The signed-in user is the task's responsible person. */
  is_responsible?: boolean;
  /** What the flow promises, and when it and its current step will probably be done. */
  deadline_sla?: string;
  deadline_sla_expected?: string;
  deadline_step_expected?: string;

  /** Of a new task that belongs to another one. */
  id_flow?: number;
  id_task_parent?: number;
}

type SnoozeTime = 'later_today' | 'tomorrow' | 'weekend' | 'next_week';

export interface SnoozeOption {
  name?: string;
  value: string;
}

/** Gravity, urgency and tendency, each from 1 to 5. */
export type GutScore = Record<'G' | 'U' | 'T', number>;

export interface MessageTask {
  id_task: number;
  /** A client process serves a unit, which `user_unit_requesting` then names in place of `requesting`. */
  flow: { id_flow: number; name?: string; client_process?: boolean };
  closed?: string | null;
  /** The flow leaves the time that it promises. */
  overdue?: boolean;
  until?: StepEnd | null;
  responsible?: MessagePerson | null;
  requesting?: MessagePerson | null;
  user_unit_requesting?: { user: MessagePerson; unit: { name: string; division: string } } | null;
  tags?: { title: string; color: string }[];
  to?: TaskMembers;
  custom_fields?: Record<string, unknown>;
}

/** How a step's deadline ends: with its beginning, at a time of its own, after a while, or with the day. */
export type StepEnd = 'without_date_finish' | 'with_date_finish' | 'with_duration' | 'all_day';

interface TaskMembers {
  all_users?: boolean;
  selecteds?: TaskMember[];
  /** Which of them are service providers. */
  providers?: number[];
  providers_selecteds?: { name: string }[];
  groups_selecteds?: { name: string }[];
  portal_groups_selecteds?: { name: string }[];
}

export interface TaskMember {
  id_user: number;
  first_name: string;
  last_name?: string;
  photo?: string;
}

export interface TaskStep {
  id_step: number;
  name: string;
  order: number;
  active?: boolean;
  /** To a step with "automation" only the platform moves a task. */
  option_move?: string;
}

/** A message that waits for the user's decision. */
export interface ModerationQueueEntry extends Message {
  title: string;
  by?: string;
  photo?: string;
}

/** A file of a message or, with another number than 0, of one of its replies. */
export interface MessageAttachment extends Attachment {
  id_file: number;
  id_message_reply: number;
}

export interface MessageViewer {
  name: string;
  photo?: string;
  opened_in?: string;
}

export interface EmailsSendReport {
  total_send: number;
  total_viewed: number;
  percentage: number;
  viewed?: EmailsSendEntry[];
  not_viewed?: EmailsSendEntry[];
}

export interface EmailsSendEntry {
  name?: string;
  email: string;
  photo?: string;
  sended_in?: string;
  opened_in?: string;
}

/** Whom the user may address in a new message. */
export interface CanSendTo {
  all_users?: boolean;
  manager?: boolean;
  adminUnitUsers?: boolean;
  groups?: number[];
  /** By `id_provider_portal`. */
  providers?: number[];
}

/** Closed messages have this status, whatever its name says; all others are open. */
export const isClosed = ({ status }: Message) => status?.code === 'closed';

export const isPinned = ({ fixed }: Message) => isSet(fixed);

/** The subject as lists and pages show it. */
export const subjectOf = ({ subject, surveys }: Message) =>
  surveys?.[0]?.status === 'canceled'
    ? t('modules.message.index.canceled', { subject: subject ?? '' })
    : (subject ?? '');

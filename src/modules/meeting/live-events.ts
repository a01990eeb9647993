import { isSameId } from '@/app/same-id';
import type { RealtimeMessage } from '@/providers/ws.provider';
import type { Meeting, MeetingAgenda, MeetingSummary } from './records';

/** What an event about an agenda's item brings anew of it. */
const released: Record<string, (keyof MeetingAgenda)[]> = {
  attachments: ['released_attachments', 'files'],
  conversation: ['released_conversation'],
  votation: ['released_votation', 'surveys'],
};

/** Events that tell nothing that the page shows. */
const ignored = ['meeting_user_entered', 'user-left', 'user-subscribed'];

/** The assembly after an event. Undefined when the event only says that something has changed. */
export function applyEvent(meeting: Meeting, { event, data }: RealtimeMessage): Meeting | undefined {
  const { summary } = meeting;
  const count = (news: (summary: MeetingSummary) => Partial<MeetingSummary>) =>
    summary ? { ...meeting, summary: { ...summary, ...news(summary) } } : meeting;

  if (ignored.includes(event)) return meeting;
  if (event === 'comment_created') return count(({ amount_messages }) => ({ amount_messages: amount_messages + 1 }));
  if (event === 'meeting_user_registered')
    return count(({ amount_participants_attendance: amount }) => ({ amount_participants_attendance: amount + 1 }));
  if (/^vote_(saved|canceled|activated)$/.test(event)) {
    const { total_votes } = (data ?? {}) as { total_votes?: number };
    return total_votes === undefined ? meeting : count(() => ({ amount_surveys_votes: total_votes }));
  }
  const fields = released[/^agenda_(?:undo_)?released_(\w+)$/.exec(event)?.[1] ?? ''];
  return fields && release(meeting, (data ?? {}) as Partial<MeetingAgenda>, fields);
}

function release(meeting: Meeting, news: Partial<MeetingAgenda>, fields: (keyof MeetingAgenda)[]): Meeting {
  const changes = Object.fromEntries(fields.filter(field => field in news).map(field => [field, news[field]]));
  const agenda = meeting.agenda?.map(item =>
    isSameId(item.id_agenda_meeting, news.id_agenda_meeting) ? { ...item, ...changes } : item,
  );
  return { ...meeting, agenda };
}

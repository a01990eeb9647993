// Assemblies as the platform tells of them. It may leave out what is optional.
import type { Survey } from '@/modules/survey/records';

export interface Meeting {
  id_meeting: number;
  /** Names the assembly's realtime channel. */
  uuid: string;
  name: string;
  type?: string;
  modality?: string;
  status?: 'to_open' | 'open' | 'closed';
  begin?: string;
  end?: string;
  vote_begin?: string;
  vote_end?: string;
  conference_begin?: string | null;
  conference_end?: string | null;
  /** In minutes. */
  time_before_conference_begin?: number | null;
  status_conference?: 'to_stream' | 'streamming' | 'closed';
  conference_link?: string;
  conference_zoom_meeting_number?: number | string;
  conference_zoom_meeting_password?: string | null;
  conference_display_name?: string | null;
  zoom_api_key?: string;
  zoom_api_secret?: string;
  recorded_conference_link?: string;
  recorded_conference_password?: string;
  /** The user may enter now. */
  can_access?: boolean;
  /** The user answers for a unit, and so may take part. */
  has_profile?: boolean;
  /** The user has signed the attendance list. */
  is_participating?: boolean;
  show_agenda?: boolean;
  user_units?: string[];
  /** Votes weigh as much as the ideal fractions of the units. */
  is_fraction?: boolean;
  president?: { name?: string | null };
  secretary?: { name?: string | null };
  summary?: MeetingSummary;
  /** How long a phone waits before it loads anew what an event has changed, in milliseconds. */
  ws_min_interval?: number;
  ws_max_interval?: number;
  agenda?: MeetingAgenda[] | null;
}

export interface MeetingSummary {
  amount_messages: number;
  amount_participants_attendance: number;
  amount_surveys_votes: number;
}

/** An item of an assembly's agenda. The operator may release its parts by hand, each when it is time. */
export interface MeetingAgenda {
  id_agenda_meeting: number;
  /** Names the realtime channel of the item's comments. */
  uuid?: string;
  order?: number;
  subject?: string | null;
  description?: string;
  files?: MeetingAgendaFile[];
  can_view_attachments?: boolean;
  release_attachments_manually?: boolean;
  released_attachments?: boolean;
  allow_comments?: boolean;
  can_send_comment?: boolean;
  release_conversate_manually?: boolean;
  released_conversation?: boolean;
  /** In milliseconds; 0 for never. */
  comments_reload_interval?: number;
  release_votation_manually?: boolean;
  released_votation?: boolean;
  /** The votes are over, and their results are shown. */
  show_result?: boolean;
  me_voted?: boolean;
  can_vote?: boolean;
  surveys?: Survey[];
}

interface MeetingAgendaFile {
  file: { id_file: number; original_name: string };
}

/** Somebody who has signed the attendance list. */
export interface MeetingAttendee {
  name: string;
  photo?: string;
  is_online?: boolean;
}

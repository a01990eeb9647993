/** A prize draw among the units of a portal. */
export interface Drawing {
  uuid: string;
  title: string;
  participants_group?: { code: ParticipantsGroup; label: string } | null;
  /** The ids of those who take part, where not all do; else there may be an empty text. */
  divisions?: number[] | '' | null;
  units?: number[] | '' | null;
  /** When it is planned, and when it took place. */
  draw_in?: string | null;
  draw_at?: string | null;
  draw_by?: string | null;
  can_edit?: boolean;
  can_participate?: boolean;
  is_participating?: boolean;
  is_the_winner?: boolean;
  units_winning?: { unit: string; division: string }[] | null;
}

export type ParticipantsGroup = 'all' | 'division' | 'unit';

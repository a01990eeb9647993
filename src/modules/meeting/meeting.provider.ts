import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiProvider, path } from '@/providers/api.provider';
import type { Answer } from '@/providers/cache.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Meeting, MeetingAgenda, MeetingAttendee } from './records';

@Injectable({ providedIn: 'root' })
export class MeetingProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);

  /** The portal's own words for an assembly and a unit, as the texts about assemblies name them. */
  words(): { meeting_single: string; nomenclatura_unidade: string } {
    const { meeting_single, unit } = this.session.portal()?.nomenclatures ?? {};
    return {
      meeting_single: (meeting_single || 'assembleia').toLowerCase(),
      nomenclatura_unidade: (unit || 'unidade').toLowerCase(),
    };
  }

  /** An assembly as it stands in the list. Never from the cache, which does not hold what the conference needs. */
  getMeeting(id_meeting: number): Observable<Meeting> {
    return this.api.get(path`meeting/${id_meeting}`, { id_portal: this.session.idPortal() });
  }

  /** An assembly with its numbers and its agenda. */
  getWholeMeeting(id_meeting: number): Observable<Answer<Meeting>> {
    const params = { with_summary: 1, with_surveys: 1, id_portal: this.session.idPortal() };
    return this.api.getWithCache(path`meeting/${id_meeting}`, params);
  }

  signAttendance(id_meeting: number): Observable<unknown> {
    return this.api.post(path`meeting/${id_meeting}/attendance?id_portal=${this.session.idPortal()!}`);
  }

  getAttendance(id_meeting: number): Observable<Answer<MeetingAttendee[] | null>> {
    return this.api.getWithCache(path`meeting/${id_meeting}/attendance`, { id_portal: this.session.idPortal() });
  }

  /** An item of an agenda: soon or not at all, for a voter may be waiting to hear whether their vote counts. */
  getAgenda<T = MeetingAgenda>(id: number, params?: object): Observable<T | null> {
    return this.api.get(path`meeting/agenda/${id}`, params, { timeout: 20_000 });
  }

  getAgendaByUuid(uuid: string, params?: object): Observable<MeetingAgenda | null> {
    return this.api.get(path`meeting/agenda-by-uuid/${uuid}`, params);
  }

  /** The path of something of an agenda's item, for the session's portal. */
  itemPath({ id_agenda_meeting }: MeetingAgenda, rest: string): string {
    return path`meeting/agenda/${id_agenda_meeting}/` + rest + path`?id_portal=${this.session.idPortal()!}`;
  }
}

import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { searchIn } from '@/app/search';
import { ApiProvider, path } from './api.provider';

/** Who runs a portal. */
export interface PortalAdministration {
  manager?: AdministrationPerson | null;
  boardMembers?: AdministrationPerson[] | null;
  employees?: AdministrationPerson[] | null;
  providers?: AdministrationProvider[] | null;
  /** The people of the administration's own unit. */
  adminUnitUsers?: AdministrationPerson[];
}

export interface AdministrationPerson {
  id_user: number;
  name: string;
  /** The manager's office. */
  title?: string;
  photo?: string;
  /** Stands in for `photo` wherever it is sent, also when it is empty. */
  photo_profile?: string;
  phone?: string;
  groups?: { id_group: number; name: string }[];
  /** Of the administration's own unit. */
  unit?: string;
  work_details?: { work_activities?: string; work_schedule?: string };
}

/** A service provider that is integrated with the portal. */
export interface AdministrationProvider {
  id_provider: number;
  /** The provider's link to this portal. */
  id_provider_portal: number;
  name: string;
  photo?: string;
  photo_profile?: string;
  phone?: string;
  activities?: { activitie: string; inactivated_at?: string | null }[];
  users?: AdministrationPerson[];
}

@Injectable({ providedIn: 'root' })
export class AboutProvider {
  private readonly api = inject(ApiProvider);

  get(id_portal?: number): Observable<{ users: PortalAdministration } | null> {
    return this.api
      .get<{ users: PortalAdministration } | null>(path`portal/${id_portal!}/about`)
      .pipe(map(about => about && { users: leaveOutGaps(about.users) }));
  }
}

/** The platform's lists may have empty entries. */
function leaveOutGaps(administration: PortalAdministration): PortalAdministration {
  const fields = Object.entries(administration ?? {});
  return Object.fromEntries(
    fields.map(([name, people]) => [name, Array.isArray(people) ? people.filter(Boolean) : people]),
  );
}

/** Those who can be chosen. Of some the platform knows the name only. */
export const withAccount = (people?: (AdministrationPerson | null)[] | null) =>
  (people ?? []).filter((person): person is AdministrationPerson => !!person?.id_user);

/** Those whose name holds the text, whatever its accents and capitals. */
export function searchAdministration(administration: PortalAdministration, text: string) {
  const found = <T extends { name: string }>(list?: T[] | null) => searchIn(list, text, ({ name }) => name);
  const { manager, boardMembers, employees, providers } = administration;
  return {
    manager: found(manager?.name ? [manager] : [])[0],
    boardMembers: found(boardMembers),
    employees: found(employees),
    providers: found(providers),
  };
}

import { Injectable, inject } from '@angular/core';
import { type Observable, defer, finalize, map, of, retry, shareReplay, switchMap, tap, throwError } from 'rxjs';
import type { Flag } from '@/app/flag';
import type { Document, VisitPrevision } from '@/modules/gatekeeper/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { keepGuestToken, readGuestToken } from './guest-token';
import type { AccessControlDevice, AccessKey, PerimeterPoint } from './records';

type Visit = Pick<
  VisitPrevision,
  'id_visit_prevision' | 'visitor' | 'duration' | 'prevision_start' | 'prevision_end' | 'recurrence' | 'documents'
>;

/** A visit as the guest sees it. */
export interface GuestInvitation extends Visit {
  uuid: string;
  responsible?: { name: string };
  unit?: { name: string; division?: string };
  portal: {
    id_portal: number;
    full_address?: string;
    /** Doors open only near one of them. */
    coordinates?: PerimeterPoint[] | null;
    virtual_key?: Flag;
    qr_code?: Flag;
    dynamic_qr_code?: Flag;
    inverse_qr_code?: Flag;
    facial?: Flag;
    allow_face_registration?: Flag;
  };
  access_keys?: AccessKey[] | null;
  /** Ties the link to this browser. */
  owner_token?: string;
  facial_entry?: Flag;
  /** The guest's face, once it is registered. */
  visitant_image?: string | null;
}

/** A document that the portal asks of its guests. */
export interface VisitorFormField {
  /** "CPF", "RG" or "CNH". */
  label: Uppercase<Document>;
  name: `visitor_${Document}`;
}

/** What a link shows of its invitation, and what the portal asks before it lets the guest in. */
export interface Welcome {
  invitation: GuestInvitation;
  fields: VisitorFormField[];
}

/** What guests do with the link of their invitation. They have no account. */
@Injectable({ providedIn: 'root' })
export class InvitationProvider {
  private readonly api = inject(ApiProvider);
  /** The requests on their way. The first answer holds a token that the platform hands out once: none is ever cancelled. */
  private readonly asked = new Map<string, Observable<GuestInvitation | null>>();

  getInvitation(link: string): Observable<Welcome | null> {
    return (this.asked.get(link) ?? this.ask(link)).pipe(
      switchMap(invitation => {
        if (!invitation) return of(null);
        // What this app does not know the guest can't fill in.
        const isKnown = ({ name }: VisitorFormField) => ['visitor_cpf', 'visitor_rg', 'visitor_cnh'].includes(name);
        return this.getFields(invitation.portal.id_portal).pipe(
          map(fields => ({ invitation, fields: fields?.filter(isKnown) ?? [] })),
        );
      }),
    );
  }

  getDoors(link: string): Observable<AccessControlDevice[] | null> {
    const token = String(readGuestToken(link));
    return this.api.get(path`access-control/guest/${link}/devices/${token}`, undefined, { guest: true });
  }

  uploadFace(uuid: string, image: string): Observable<unknown> {
    const address = path`access-control/authorized-visitor/guest/${uuid}/upload-image`;
    return this.api.put(address, { image }, { guest: true });
  }

  private ask(link: string) {
    let token: string | null;
    const request = defer(() => {
      token = readGuestToken(link);
      const address = path`access-control/guest/${link}`;
      return this.api.get<GuestInvitation | null>(address, { token: token ?? '' }, { guest: true });
    });
    // Where the link was opened twice, the browser's other tab may just have been given the token.
    const delay = (error: unknown) => (readGuestToken(link) === token ? throwError(() => error) : of(true));
    const answer = request.pipe(
      retry({ delay }),
      tap(invitation => invitation?.owner_token && keepGuestToken(link, invitation.owner_token)),
      finalize(() => this.asked.delete(link)),
      shareReplay(1),
    );
    this.asked.set(link, answer);
    return answer;
  }

  private getFields(id_portal: number): Observable<VisitorFormField[] | null> {
    const address = path`access-control/authorized-visitor/guest/get-visitor-form-fields/${id_portal}`;
    return this.api.get(address, undefined, { guest: true });
  }
}

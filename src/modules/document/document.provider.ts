import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { ApiProvider, path } from '@/providers/api.provider';
import { ConfigLoader } from '@/providers/config-loader';
import type { DocumentAccessOptions, DocumentConfiguration, PortalDocument } from './records';

/** The documents of a portal, as several pages read and change them. */
@Injectable({ providedIn: 'root' })
export class DocumentProvider {
  private readonly api = inject(ApiProvider);
  private readonly configLoader = inject(ConfigLoader);

  getConfiguration(): Observable<DocumentConfiguration> {
    const flags = ['has_manager_access', 'resident_hide_document_date'];
    return this.configLoader.load<{ document?: Partial<DocumentConfiguration> }>({ document: flags }).pipe(
      // A flag that the platform leaves out is off.
      map(({ value: { document } }) => ({
        has_manager_access: !!document?.has_manager_access,
        resident_hide_document_date: !!document?.resident_hide_document_date,
      })),
    );
  }

  get(id_document: number): Observable<PortalDocument | null> {
    return this.api.get(path`document/${id_document}`);
  }

  /** Sends the e-mail about a document to all who may see it, or to those who have not received it. Gives what to tell the user. */
  communicate(id_document: number, sent_to_all?: 1): Observable<string | null> {
    return this.api.post(path`document/${id_document}/communicate`, { sent_to_all });
  }

  getWhoCanAccess(id_portal: number): Observable<DocumentAccessOptions | null> {
    return this.api.get('document/who-can-access', { id_portal });
  }
}

import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiProvider, path } from '@/providers/api.provider';
import type { DocumentType } from './records';

/** The directories of a portal's documents. */
@Injectable({ providedIn: 'root' })
export class DocumentTypeProvider {
  private readonly api = inject(ApiProvider);

  /** Those that documents can be put into. */
  findAll(id_portal: number): Observable<DocumentType[] | null> {
    return this.api.get(path`portal/${id_portal}/document-type`, { active: 1 });
  }
}

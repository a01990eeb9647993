import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { ApiProvider, path } from '@/providers/api.provider';
import { type Answer, CacheProvider } from '@/providers/cache.provider';
import type { DocumentType } from './records';

/** The directories of a portal's documents. */
@Injectable({ providedIn: 'root' })
export class DocumentTypeProvider {
  private readonly api = inject(ApiProvider);
  private readonly cache = inject(CacheProvider);

  /** Those that documents can be put into. */
  findAll(id_portal: number): Observable<DocumentType[]> {
    return this.api
      .get<DocumentType[] | null>(path`portal/${id_portal}/document-type`, { active: 1 })
      .pipe(map(types => types ?? []));
  }

  /**
   * Every one, those with the most documents first. The platform answers page by page in an order of its own: none is shown
   * before all are there, so that no row moves under the user's finger.
   */
  getAll(id_portal: number): Observable<Answer<DocumentType[]>> {
    const all = this.api
      .getAll<DocumentType>('document-type', { id_portal })
      .pipe(map(types => types.sort((one, other) => other.count_documents - one.count_documents)));
    return this.cache.getOrInsert(`document-type:${id_portal}`, all, { group: 'document-type' });
  }
}

import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { Unit } from '@/app/records';
import { ApiProvider, path } from './api.provider';

/** A block of a portal. */
export interface Division {
  id_division: number;
  name: string;
}

/** The blocks of a portal, those of its administration included. */
@Injectable({ providedIn: 'root' })
export class DivisionProvider {
  private readonly api = inject(ApiProvider);

  findAll(id_portal: number): Observable<Division[] | null> {
    return this.api
      .get<(Division & { division?: string })[] | null>(path`portal/${id_portal}/division`, {
        with_administrative: true,
      })
      .pipe(map(rows => rows?.map(({ name, division, ...row }) => ({ ...row, name: name ?? division })) ?? null));
  }
}

/** The units of a portal, those of its administration included. */
@Injectable({ providedIn: 'root' })
export class UnitProvider {
  private readonly api = inject(ApiProvider);

  getAllByPortal(id_portal: number): Observable<Unit[] | null> {
    return this.api.get(path`portal/${id_portal}/unit`, { with_administrative: true });
  }
}

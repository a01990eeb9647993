import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { Unit } from '@/app/records';
import { ApiProvider, path } from './api.provider';

/** A block of a portal. */
export interface Division {
  id_division: number;
  /** Its own portal, which may be another than the one that lists it. */
  id_portal?: number;
  name: string;
}

/** A block as the platform lists it, with its name in either field. */
export type DivisionRow = Omit<Division, 'name'> & { name?: string; division?: string };

/** The record keeps its other fields: external systems are sent all of it. */
export const divisionOf = (row: DivisionRow): Division => ({ ...row, name: row.name ?? row.division ?? '' });

/** The blocks of a portal. */
@Injectable({ providedIn: 'root' })
export class DivisionProvider {
  private readonly api = inject(ApiProvider);

  /** On request also those of its administration, or only those where the user has a unit. */
  findAll(
    id_portal: number,
    which?: { with_administrative: true } | { only_my_divisions: true },
  ): Observable<Division[] | null> {
    return this.api
      .get<DivisionRow[] | null>(path`portal/${id_portal}/division`, which)
      .pipe(map(rows => rows?.map(divisionOf) ?? null));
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

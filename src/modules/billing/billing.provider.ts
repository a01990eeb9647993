import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Unit } from '@/app/records';
import { ApiProvider, path } from '@/providers/api.provider';
import type { Billing } from './records';

/** The slips of the units. They are never taken from the cache: whoever pays needs the line that holds today. */
@Injectable({ providedIn: 'root' })
export class BillingProvider {
  private readonly api = inject(ApiProvider);

  getFromUnit(id_portal: number, id_unit: number): Observable<Billing[] | null> {
    return this.api.get('billing_unit', { id_portal, id_unit });
  }

  /** All slips of a unit since a day, "YYYY-MM-DD". */
  getHistory(id_portal: number, id_unit: number, start_date: string): Observable<Billing[] | null> {
    return this.api.get('billing_unit', { id_portal, id_unit, start_date, history: true });
  }

  /** Sends a slip to an e-mail address. */
  communicate(id_portal: number, { id_billing_unit }: Billing, email: string): Observable<unknown> {
    return this.api.post(
      path`portal/${id_portal}/billing_unit/communicate?id_portal=${id_portal}&idBillingUnit=${id_billing_unit}&email=${email}`,
    );
  }

  /** The units of a division. */
  getUnits(id_portal: number, id_division: number, onlyMine: boolean): Observable<Unit[] | null> {
    const params = { ...(onlyMine && { only_my_units: true }), withArea: true };
    return this.api.get(path`portal/${id_portal}/division/${id_division}/unit`, params);
  }
}

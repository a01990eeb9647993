import { Injectable, computed, inject } from '@angular/core';
import { SessionProvider } from '@/providers/session.provider';
import type { InsurancePlan } from './plans';

/** A visit that was booked. What the user has left open is null. */
interface InsuranceServiceRequest {
  type: string;
  service: string | null;
  /** "YYYY-MM-DD". */
  date: string;
  time: string | null;
}

interface InsuranceState {
  /** Whether the user has seen the introduction. */
  introSkipped?: boolean;
  /** The plans and the visits, the oldest first. */
  coverages?: InsurancePlan[];
  requests?: InsuranceServiceRequest[];
}

/** The demonstration of an insurance for homes. It lives on the phone: nothing is sent to anybody. */
@Injectable({ providedIn: 'root' })
export class InsuranceProvider {
  readonly state = computed(() => (this.session.current()?.app?.insurance ?? {}) as InsuranceState);

  private readonly session = inject(SessionProvider);

  change(change: (state: InsuranceState) => InsuranceState): Promise<void> {
    return this.session.registerApp(app => ({ ...app, insurance: change(app.insurance as InsuranceState) }));
  }
}

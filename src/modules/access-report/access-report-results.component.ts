import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { type Observable, map } from 'rxjs';
import { formatDate, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { TextPipe, UserError, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListItemConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import type { AccessControlReportFilter, Person } from './records';

/** A whole page that lists the accesses of a report, which comes in one piece. */
@Component({
  selector: 'access-report-results',
  imports: [Header, IonContent, List, Pending, Section, TextPipe],
  template: `
    <q-header [title]="'common.pages.access_control_report' | t" />
    <ion-content>
      @if (user(); as user) {
        <q-section icon="person" [title]="user.name" />
      }
      @if (period()) {
        <p>{{ label() }}: {{ period() }}</p>
      }
      @if (accesses.value(); as rows) {
        <q-list [data]="rows" [config]="{ item: item() }" />
      } @else {
        <q-pending emptyIcon="search" [of]="accesses" [empty]="'common.register_not_found' | t" />
      }
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    p {
      margin: 16px 16px 0;
      color: var(--ink-soft);
      font-size: 0.9rem;
      text-wrap: balance;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccessReportResults<T extends object> {
  readonly request = input.required<() => Observable<T[] | null>>();
  readonly item = input.required<ListItemConfig<T>>();
  readonly filter = input.required<Pick<AccessControlReportFilter, 'date_start' | 'date_end'>>();
  /** What stands before the period. */
  readonly label = input(t('modules.access-control-integration.report.access.date_serach_range'));
  /** Whose accesses these are, when they are one person's. */
  readonly user = input<Person>();

  protected readonly period = computed(() => {
    const { date_start, date_end } = this.filter();
    return joinTexts([formatDate(date_start), formatDate(date_end)], ' à ');
  });
  protected readonly accesses = load(() => this.request()().pipe(map(rowsOf)));
}

/** What comes from a system behind the platform may be anything. */
function rowsOf<T>(answer: T[] | null): T[] | null {
  if (answer && !Array.isArray(answer)) throw new UserError(t('common.send_error_message'));
  return answer;
}

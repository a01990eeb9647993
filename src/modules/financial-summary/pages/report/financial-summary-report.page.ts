import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { openAddress } from '@/app/device';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Section } from '@/components/section/section.component';
import type { FinanceReportLink } from '@/modules/financial-summary/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The reports on the condominium's money, which are pages of the platform. */
@Component({
  selector: 'financial-summary-report-page',
  imports: [Header, IonContent, List, Pending, Refresher, Section, TextPipe],
  template: `
    <q-header [title]="'modules.financial-summary.reports' | t" />
    <ion-content>
      <q-refresher />
      @if (reports.value(); as reports) {
        <q-section icon="clipboard" [title]="'modules.financial-summary.pages.report.select' | t">
          <q-list [data]="reports" [config]="config" (itemsAction)="open($event.row)" />
        </q-section>
      } @else {
        <q-pending emptyIcon="stats" [of]="reports" [empty]="'modules.financial-summary.common.empty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryReportPage {
  protected readonly reports = load(() =>
    this.api.getWithCache<FinanceReportLink[]>(path`portal/${this.session.idPortal()!}/report/finance`),
  );
  protected readonly config: ListConfig<FinanceReportLink> = {
    item: { title: 'name', iconLeft: 'open', textWrap: true },
  };

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);

  protected open({ url }: FinanceReportLink): void {
    void openAddress(url, '_blank');
  }
}

import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { openAddress } from '@/app/device';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Section } from '@/components/section/section.component';

interface Report {
  name: string;
  url: string;
}

/** Documents to choose from. The platform names this page in its menus and hands the documents over. */
@Component({
  selector: 'report-view-page',
  imports: [Header, IonContent, List, Section, TextPipe],
  template: `
    <q-header [title]="'common.pages.report' | t" />
    <ion-content>
      <q-section icon="clipboard" [title]="'modules.report.booking_report.select' | t">
        <q-list [data]="rows()" [config]="config" (itemsAction)="open($event.row)" />
      </q-section>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ReportViewPage {
  /** The platform sends them by keys, which say nothing about them. */
  readonly reports = input<Record<string, Report> | null>();

  protected readonly rows = computed(() => Object.values(this.reports() ?? {}));
  protected readonly config: ListConfig<Report> = { item: { title: 'name', iconLeft: 'open', textWrap: true } };

  protected open({ url }: Report): void {
    void openAddress(url, '_blank');
  }
}

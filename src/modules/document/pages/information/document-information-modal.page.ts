import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { openAddress } from '@/app/device';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { ReadReport, type RegisterAccessReport } from '@/components/read-report/read-report.component';
import type { PortalDocument } from '@/modules/document/records';
import { ApiProvider, path } from '@/providers/api.provider';

/** To whom the e-mail about a document went, and who has opened the document. */
@Component({
  selector: 'document-information-modal-page',
  imports: [Fab, ReadReport, TextPipe],
  template: `
    <q-read-report [of]="report">
      @if (report.value(); as report) {
        <q-fab icon="print" [label]="'common.print' | t" (click)="print(report)" />
      }
    </q-read-report>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DocumentInformationModalPage {
  readonly document = input.required<PortalDocument>();

  protected readonly report = load(() =>
    this.api.get<RegisterAccessReport | null>(path`document/${this.document().id_document}/register-access`),
  );

  private readonly api = inject(ApiProvider);

  protected print({ url }: RegisterAccessReport): void {
    void openAddress(url, '_blank');
  }
}

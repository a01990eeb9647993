import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { load } from '@/app/load';
import type { MenuEntry } from '@/app/records';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { ApiProvider, path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The reports that the portal offers to the user. */
@Component({
  selector: 'report-index-page',
  imports: [Header, IonContent, Pending, TextPipe, WallIcons],
  template: `
    <q-header [title]="'common.pages.report' | t" />
    <ion-content>
      @if (pages.value(); as pages) {
        <q-wall-icons [items]="pages" />
      } @else {
        <q-pending [of]="pages" [empty]="'modules.report.index.empty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ReportPage {
  protected readonly pages = load(() =>
    this.api.getWithCache<MenuEntry[]>(path`portal/${this.session.idPortal()!}/reports`),
  );

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
}

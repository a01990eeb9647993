import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { type Observable, filter, map } from 'rxjs';
import type { MenuEntry } from '@/app/records';
import { TextPipe } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The reports that the portal offers to the user. */
@Component({
  selector: 'report-index-page',
  imports: [Empty, Header, IonContent, Pending, TextPipe, WallIcons],
  template: `
    <q-header [title]="'modules.report.index.title' | t" />
    <ion-content>
      @if (!pages.hasValue()) {
        <q-pending [of]="pages" />
      } @else if (pages.value().length) {
        <q-wall-icons [items]="pages.value()" />
      } @else {
        <q-empty icon="happy" [text]="'modules.report.index.empty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ReportPage {
  protected readonly pages = rxResource({
    stream: (): Observable<MenuEntry[]> => {
      const portal = this.session.current()?.portal;
      if (!portal) throw new Error('Portal not found!');
      return this.api.getWithCache<MenuEntry[]>(path`portal/${portal.id_portal}/reports`).pipe(
        // That there were none last time is no reason to say so now.
        filter(({ stored, value }) => !stored || value.length > 0),
        map(({ value }) => value),
        this.pageProvider.keepShown(() => this.pages),
      );
    },
  });

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
}

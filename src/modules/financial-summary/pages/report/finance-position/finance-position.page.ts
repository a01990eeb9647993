import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import type { FinanceReportLink } from '@/modules/financial-summary/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** What the condominium has in its accounts: a page of the platform in a frame. */
@Component({
  selector: 'financial-summary-report-finance-position-page',
  imports: [Header, IonContent, IonSpinner, Pending, TextPipe],
  template: `
    <q-header [title]="'modules.financial-summary.finance_position' | t" />
    <ion-content>
      @if (url(); as url) {
        @if (isLoading()) {
          <ion-spinner name="crescent" [attr.aria-label]="'common.loading' | t" />
        }
        <!-- It tells of the blank page too that it is before it has an address. -->
        <iframe
          #frame
          allowfullscreen
          [src]="url"
          [title]="'modules.financial-summary.finance_position' | t"
          (load)="isLoading.set(!frame.src)"
        ></iframe>
      } @else {
        <q-pending emptyIcon="stats" [of]="links" [empty]="'modules.financial-summary.common.empty' | t" />
      }
    </ion-content>
  `,
  styles: `
    iframe {
      position: absolute;
      top: 0;
      width: 100%;
      height: 100%;
      background: white;
      border: 0;
    }
    ion-spinner {
      position: relative;
      z-index: 1;
      display: block;
      margin: 30vh auto 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancePositionPage {
  protected readonly links = load(() =>
    this.api.get<FinanceReportLink[] | null>(path`portal/${this.session.idPortal()!}/report/finance`, {
      reports: 'finance_position',
      type: 'tab',
    }),
  );
  /** Any other kind of address could run as a part of the app. */
  private readonly address = computed(
    () => this.links.value()?.findLast(({ url }) => url && /^https?:\/\//i.test(url))?.url,
  );
  protected readonly url = computed(() => {
    const address = this.address();
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });
  /** Whether the frame is still blank. */
  protected readonly isLoading = linkedSignal(() => !!this.address());

  private readonly api = inject(ApiProvider);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly session = inject(SessionProvider);
}

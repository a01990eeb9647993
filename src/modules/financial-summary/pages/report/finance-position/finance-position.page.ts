import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { openAddress, platform } from '@/app/device';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import type { FinanceReportLink } from '@/modules/financial-summary/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/**
 * What the condominium has in its accounts: a page of the platform in a frame. On iPhones the phone's plugins would listen to
 * the frame as well, and hand it the session: there the page opens in the browser.
 */
@Component({
  selector: 'financial-summary-report-finance-position-page',
  imports: [Empty, Header, IonButton, IonContent, IonIcon, IonSpinner, Pending, TextPipe],
  template: `
    <q-header [title]="'modules.financial-summary.finance_position' | t" />
    <ion-content>
      @if (url(); as url) {
        @if (isLoading()) {
          <ion-spinner name="crescent" [attr.aria-label]="'common.loading' | t" />
        }
        <!-- Until it has an address it shows a blank page, which is loaded too. -->
        <iframe
          #frame
          allowfullscreen
          sandbox="allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox allow-downloads"
          [src]="url"
          [title]="'modules.financial-summary.finance_position' | t"
          (load)="isLoading.set(!frame.src)"
        ></iframe>
      } @else if (address(); as address) {
        <q-empty icon="stats" [text]="'modules.financial-summary.pages.report.in_browser' | t">
          <ion-button color="secondary" (click)="openAddress(address)">
            <ion-icon slot="start" name="open" aria-hidden="true" />
            {{ 'common.open' | t }}
          </ion-button>
        </q-empty>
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
  protected readonly address = computed(
    () => this.links.value()?.findLast(({ url }) => url && /^https?:\/\//i.test(url))?.url,
  );
  protected readonly url = computed(() => {
    const address = this.address();
    if (!address || platform === 'ios') return undefined;
    // In an app that is encrypted, as it is on phones, no page is framed that isn't.
    const isBlocked = location.protocol === 'https:' && !/^https/i.test(address);
    return isBlocked ? undefined : this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });
  /** Whether the frame is still blank. */
  protected readonly isLoading = linkedSignal(() => !!this.address());
  protected readonly openAddress = openAddress;

  private readonly api = inject(ApiProvider);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly session = inject(SessionProvider);
}

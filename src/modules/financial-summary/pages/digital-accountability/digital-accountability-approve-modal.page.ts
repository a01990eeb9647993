/*
 * Shows the opinions on a folder's month under a title that names the month. The list itself, its
 * loading and the answering are left to `FinancialSummaryOpinion`, which reports when it has read
 * the opinions; only then, and only in a browser, the header gets a print button.
 */
import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { isNative, openAddress } from '@/app/device';
import { environment } from '@/app/environment';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { type AccountabilityFolder, monthOf } from '@/modules/financial-summary/folders';
import { FinancialSummaryOpinion } from '@/modules/financial-summary/opinion.component';
import { path } from '@/providers/api.provider';

/** What those who check the accounts think of a month's folder. In a browser that can be printed. */
@Component({
  selector: 'digital-accountability-approve-modal',
  imports: [FinancialSummaryOpinion, Header, IonButton, IonButtons, IonContent, IonIcon, TextPipe],
  template: `
    <q-header [title]="title()">
      @if (showPrintBtn()) {
        <ion-buttons slot="end">
          <ion-button [attr.aria-label]="'common.print' | t" (click)="print()">
            <ion-icon slot="icon-only" name="print" />
          </ion-button>
        </ion-buttons>
      }
    </q-header>
    <ion-content>
      <q-financial-summary-opinion [data]="folder()" (updateShowPrintBtn)="showPrintBtn.set(!isNative)" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DigitalAccountabilityApproveModalPage {
  /**
   * Also handed on as the period of the opinions, so it must carry `year` and `month` besides the
   * `id` that printing uses.
   */
  readonly folder = input.required<AccountabilityFolder>();

  protected readonly title = computed(() => `${t('modules.financial-summary.opinion')} - ${monthOf(this.folder())}`);
  /**
   * Stays false in the native app, since the template sets it to `!isNative` at each report.
   */
  protected readonly showPrintBtn = signal(false);
  /**
   * A template reaches only members of its class, hence the imported value as a field.
   */
  protected readonly isNative = isNative;

  protected print() {
    void openAddress(environment.app_web + path`/intra/condominio/contaParecer/print?id=${this.folder().id}`, '_blank');
  }
}

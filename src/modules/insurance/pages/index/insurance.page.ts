/*
 * Shows the introduction until the user skips it, and from then on the tabs for requesting,
 * tracking and policies. Which of the two appears hangs on one flag in the insurance state, so it
 * is remembered with the session and not in the page. Both buttons only change that state; the
 * template follows because it reads the signal.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { type Tab, Tabs } from '@/components/tabs/tabs.component';
import { InsuranceProvider } from '@/modules/insurance/insurance.provider';
import { Insurer } from '@/modules/insurance/insurer.component';

/** Help at home around the clock: a demonstration, which can begin anew at any time. */
@Component({
  selector: 'insurance-index-page',
  imports: [Header, Insurer, IonButton, IonButtons, IonContent, IonIcon, Tabs, TextPipe],
  template: `
    <q-header [title]="'common.pages.insurance' | t">
      <ion-buttons slot="end">
        <ion-button [attr.aria-label]="'modules.insurance.reset' | t" (click)="reset()">
          <ion-icon slot="icon-only" name="refresh" aria-hidden="true" />
        </ion-button>
      </ion-buttons>
    </q-header>
    @if (insurance.state().introSkipped) {
      <q-tabs [tabs]="tabs()" />
    } @else {
      <ion-content>
        <button type="button" [attr.aria-label]="'common.continue' | t" (click)="skipIntro()">
          <ion-icon name="logo-youtube" aria-hidden="true" />
        </button>
        <q-insurer />
      </ion-content>
    }
  `,
  styles: `
    button {
      display: grid;
      place-items: center;
      width: 100%;
      height: 50%;
      color: white;
      font-size: 96px;
      background: #1b2430;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class InsuranceIndexPage {
  protected readonly insurance = inject(InsuranceProvider);

  /**
   * Computed, so that the count on the second tab follows each booking. Two visits give the label
   * and then "(2)"; with no visits, or no list yet, the label stands alone, as 0 and undefined are
   * both falsy.
   */
  protected readonly tabs = computed((): Tab[] => {
    const count = this.insurance.state().requests?.length;
    const track = t('modules.insurance.track.tab');
    return [
      { title: t('modules.insurance.request.tab'), page: 'insurance-request' },
      { title: count ? `${track} (${count})` : track, page: 'insurance-request-track' },
      { title: t('modules.insurance.policies.tab'), page: 'insurance-polices' },
    ];
  });

  protected skipIntro() {
    // Spreading also copes with a state that isn't there yet: `{ ...undefined }` is `{}`, so the
    // first tap stores just the flag.
    return this.insurance.change(state => ({ ...state, introSkipped: true }));
  }

  protected reset() {
    // Ignores the old state and puts an empty one in its place. Plans and visits go with the flag,
    // so the introduction appears again.
    return this.insurance.change(() => ({}));
  }
}

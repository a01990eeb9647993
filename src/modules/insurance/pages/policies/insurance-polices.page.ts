/*
 * Leads the user to the policy or to the purchase, depending on whether the insurance state holds
 * a plan. The plan is computed from that shared state, so a purchase on the other page shows here
 * without a message between the two.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Section } from '@/components/section/section.component';
import { InsuranceProvider } from '@/modules/insurance/insurance.provider';
import { Insurer } from '@/modules/insurance/insurer.component';

/** The insurances on offer, and the user's own. */
@Component({
  selector: 'insurance-polices-page',
  imports: [Header, Insurer, IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList, Section, TextPipe],
  templateUrl: './insurance-polices.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class InsurancePolicesPage {
  /**
   * The oldest plan, or undefined before the first purchase. It may name `insurance`, which is set
   * further down, because a computed runs only when it is read.
   */
  protected readonly plan = computed(() => this.insurance.state().coverages?.[0]);

  private readonly insurance = inject(InsuranceProvider);
  private readonly nav = inject(Nav);

  protected open() {
    if (this.plan()) this.nav.modal('insurance-polices-view');
    else this.nav.modal('insurance-buy');
  }
}

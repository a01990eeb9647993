import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { DatePipe, MoneyPipe, joinTexts } from '@/app/format';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import type { Billing } from '@/modules/billing/records';

/** What a slip's amount is made of, and when it was paid. */
@Component({
  selector: 'billing-view-page',
  imports: [DatePipe, Header, IonContent, IonIcon, IonItem, IonLabel, IonList, MoneyPipe, TextPipe],
  template: `
    <q-header [title]="title()" />
    <ion-content>
      <ion-list>
        @if (billing().payment_date) {
          <ion-item>
            <ion-icon slot="start" color="success" name="calendar" aria-hidden="true" />
            <ion-label>{{ 'modules.billing.view.payment_date' | t }}</ion-label>
            <strong slot="end">{{ billing().payment_date | date }}</strong>
          </ion-item>
        }
        <ion-item>
          <ion-icon slot="start" color="success" name="cash" aria-hidden="true" />
          <ion-label>{{ 'modules.financial-summary.common.total_values' | t }}</ion-label>
          <strong slot="end">{{ billing().amount | money }}</strong>
        </ion-item>
      </ion-list>
      @if (billing().analitic?.length) {
        <ion-list>
          @for (line of billing().analitic; track $index) {
            <ion-item>
              <ion-label>{{ line.history }}</ion-label>
              <span slot="end">{{ line.value | money }}</span>
            </ion-item>
          }
        </ion-list>
      }
    </ion-content>
  `,
  styles: `
    ion-label {
      white-space: normal;
    }
    ion-item > [slot='end'] {
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class BillingViewPage {
  readonly billing = input.required<Billing>();

  protected readonly title = computed(() => {
    const { full_unit_name, year_reference, billing_serie } = this.billing();
    return joinTexts([full_unit_name, joinTexts([year_reference, billing_serie], ' ')], ' | ');
  });
}

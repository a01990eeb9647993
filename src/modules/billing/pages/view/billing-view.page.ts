import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { DatePipe, MoneyPipe, joinTexts } from '@/app/format';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import type { Billing } from '@/modules/billing/records';

/** What a slip's amount is made of, and when it was paid. */
@Component({
  selector: 'billing-view-page',
  imports: [DatePipe, Header, IonContent, IonIcon, IonItem, IonList, MoneyPipe, TextPipe],
  template: `
    <q-header [title]="title()" />
    <ion-content>
      <ion-list>
        @if (billing().payment_date) {
          <ion-item>
            <ion-icon slot="start" color="success" name="calendar" aria-hidden="true" />
            <p>
              <span>{{ 'modules.billing.view.payment_date' | t }}</span>
              <strong>{{ billing().payment_date | date }}</strong>
            </p>
          </ion-item>
        }
        <ion-item>
          <ion-icon slot="start" color="success" name="cash" aria-hidden="true" />
          <p>
            <span>{{ 'modules.financial-summary.common.total_values' | t }}</span>
            <strong>{{ billing().amount | money }}</strong>
          </p>
        </ion-item>
      </ion-list>
      @if (billing().analitic?.length) {
        <ion-list>
          @for (line of billing().analitic; track $index) {
            <ion-item>
              <p>
                <span>{{ line.history }}</span> {{ line.value | money }}
              </p>
            </ion-item>
          }
        </ion-list>
      }
    </ion-content>
  `,
  styles: `
    ion-icon {
      margin-inline-end: 16px;
    }
    /* In large letters the amounts have a line of their own. */
    p {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      gap: 0 16px;
      align-items: center;
      justify-content: end;
      margin: 12px 0;
    }
    span {
      flex: 1 1 6rem;
      overflow-wrap: anywhere;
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

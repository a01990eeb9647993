/*
 * Decides from two settings which tabs the payment page offers. The settings load first; until
 * they arrive, and also when both are off, there are no tabs, and the template shows the pending
 * component with its text for the empty case instead.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { load } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { type Tab, Tabs } from '@/components/tabs/tabs.component';
import { ConfigLoader } from '@/providers/config-loader';

interface PaymentConfig {
  has_payment_approval?: boolean;
  has_paybox?: boolean;
}

/** What the condominium pays: its documents to pay, and the payments that the management approves. */
@Component({
  selector: 'payment-index-page',
  imports: [Header, IonContent, Pending, Tabs, TextPipe],
  template: `
    <q-header [title]="'common.pages.payment' | t" />
    @if (tabs().length) {
      <q-tabs [tabs]="tabs()" />
    } @else {
      <ion-content>
        <q-pending [of]="config" [empty]="'modules.financial-summary.pages.index.no_tabs' | t" />
      </ion-content>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PaymentIndexPage {
  /**
   * The arrow function puts off reading configLoader, which is assigned further down. Reading it
   * directly here would find it undefined.
   */
  protected readonly config = load(() =>
    this.configLoader.load<{ payment?: PaymentConfig | null }>({ payment: ['has_payment_approval', 'has_paybox'] }),
  );
  protected readonly tabs = computed(() => {
    const payment = this.config.value()?.payment;
    const tabs: (Tab | false | undefined)[] = [
      payment?.has_paybox && { title: t('modules.payment.pages.paybox.title'), page: 'paybox' },
      payment?.has_payment_approval && {
        title: t('modules.payment.pages.payment-approval.title'),
        page: 'payment-approval',
      },
    ];
    // A setting that is off or missing leaves a falsy item in the array. With only has_paybox on,
    // the result is the single paybox tab.
    return tabs.filter(tab => !!tab);
  });

  private readonly configLoader = inject(ConfigLoader);
}

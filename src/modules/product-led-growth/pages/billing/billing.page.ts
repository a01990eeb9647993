import { ChangeDetectionStrategy, Component } from '@angular/core';
import { t } from '@/app/texts';
import { Showcase, type Slide, getRecommendation } from '@/modules/product-led-growth/showcase.component';

@Component({
  selector: 'product-led-growth-billing-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_billing_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthBillingPage {
  protected readonly slides: Slide[] = [
    {
      title: t('modules.product-led-growth.billing.title'),
      description: t('modules.product-led-growth.billing.text'),
      picture: 'billing',
    },
    getRecommendation(),
  ];
}

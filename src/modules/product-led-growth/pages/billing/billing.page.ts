import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Showcase, type Slide, recommendation } from '../../showcase.component';

@Component({
  selector: 'product-led-growth-billing-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_billing_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthBillingPage {
  protected readonly slides: Slide[] = [
    {
      title: 'Quer ter os seus boletos aqui no aplicativo?',
      description: 'É mais agilidade e praticidade.',
      picture: 'billing',
    },
    recommendation,
  ];
}

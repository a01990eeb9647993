import { ChangeDetectionStrategy, Component } from '@angular/core';
import { t } from '@/app/texts';
import { Showcase, type Slide, getRecommendation } from '@/modules/product-led-growth/showcase.component';

@Component({
  selector: 'product-led-growth-gatekeeper-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_gatekeeper_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthGatekeeperPage {
  protected readonly slides: Slide[] = [
    {
      title: t('modules.product-led-growth.gatekeeper.title'),
      description: t('modules.product-led-growth.gatekeeper.text'),
      picture: 'gatekeeper',
    },
    getRecommendation(),
  ];
}

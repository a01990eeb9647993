import { ChangeDetectionStrategy, Component } from '@angular/core';
import { t } from '@/app/texts';
import { Showcase, type Slide } from '@/modules/product-led-growth/showcase.component';

@Component({
  selector: 'product-led-growth-share-key-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp2_ac_gatekepper_key_slide_" pictureFirst [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthShareKeyPage {
  protected readonly slides: Slide[] = [
    {
      title: t('modules.product-led-growth.share-key.solution_title'),
      description: t('modules.product-led-growth.share-key.solution_text'),
      picture: 'shield',
    },
    {
      title: t('modules.product-led-growth.share-key.key_title'),
      description: t('modules.product-led-growth.share-key.key_text'),
      picture: 'virtual-key',
    },
    {
      title: t('modules.product-led-growth.showcase.liked'),
      description: t('modules.product-led-growth.share-key.recommend'),
      picture: 'recommend',
    },
  ];
}

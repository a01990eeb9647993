import { ChangeDetectionStrategy, Component } from '@angular/core';
import { t } from '@/app/texts';
import { Showcase, type Slide, getRecommendation } from '@/modules/product-led-growth/showcase.component';

@Component({
  selector: 'product-led-growth-camera-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_camera_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthCameraPage {
  protected readonly slides: Slide[] = [
    {
      title: t('modules.product-led-growth.camera.title'),
      description: t('modules.product-led-growth.camera.text'),
      picture: 'camera',
    },
    getRecommendation(),
  ];
}

import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Showcase, type Slide, recommendation } from '../../showcase.component';

@Component({
  selector: 'product-led-growth-camera-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_camera_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthCameraPage {
  protected readonly slides: Slide[] = [
    {
      title: 'Conecte as câmeras do condomínio aqui e tenha tudo em um só lugar.',
      description: 'É mais transparência, comodidade e segurança.',
      picture: 'camera',
    },
    recommendation,
  ];
}

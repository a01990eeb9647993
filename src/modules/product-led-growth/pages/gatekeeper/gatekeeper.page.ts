import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Showcase, type Slide, recommendation } from '../../showcase.component';

@Component({
  selector: 'product-led-growth-gatekeeper-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_gatekeeper_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthGatekeeperPage {
  protected readonly slides: Slide[] = [
    {
      title: 'Facilite a chegada de seu visitante.',
      description: 'Pré-autorize via Aplicativo.',
      picture: 'gatekeeper',
    },
    recommendation,
  ];
}

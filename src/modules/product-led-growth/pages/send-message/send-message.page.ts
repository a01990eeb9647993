import { ChangeDetectionStrategy, Component } from '@angular/core';
import { t } from '@/app/texts';
import { Showcase, type Slide } from '@/modules/product-led-growth/showcase.component';

@Component({
  selector: 'product-led-growth-send-message-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_message_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthSendMessagePage {
  protected readonly slides: Slide[] = [
    {
      title: t('modules.product-led-growth.send-message.title'),
      description: t('modules.product-led-growth.send-message.text'),
      picture: 'message',
    },
    {
      title: t('modules.product-led-growth.showcase.liked'),
      description: t('modules.product-led-growth.send-message.recommend'),
      picture: 'recommend',
    },
  ];
}

import { ChangeDetectionStrategy, Component } from '@angular/core';
import { t } from '@/app/texts';
import { Showcase, type Slide, getRecommendation } from '@/modules/product-led-growth/showcase.component';

@Component({
  selector: 'product-led-growth-booking-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_booking_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthBookingPage {
  protected readonly slides: Slide[] = [
    {
      title: t('modules.product-led-growth.booking.title'),
      description: t('modules.product-led-growth.booking.text'),
      picture: 'booking',
    },
    getRecommendation(),
  ];
}

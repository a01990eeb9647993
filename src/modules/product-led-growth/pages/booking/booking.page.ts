import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Showcase, type Slide, recommendation } from '../../showcase.component';

@Component({
  selector: 'product-led-growth-booking-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_booking_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthBookingPage {
  protected readonly slides: Slide[] = [
    {
      title: 'Quer ter reservas do salão de festas, de mudanças e outros aqui no aplicativo?',
      description: 'É mais transparência, comodidade e segurança.',
      picture: 'booking',
    },
    recommendation,
  ];
}

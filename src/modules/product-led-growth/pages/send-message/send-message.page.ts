import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Showcase, type Slide } from '../../showcase.component';

@Component({
  selector: 'product-led-growth-send-message-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp3_message_key_slide_" [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthSendMessagePage {
  protected readonly slides: Slide[] = [
    {
      title:
        'Com o módulo de mensagens você registra ocorrências, cria grupos de discussão e anuncia nos classificados.',
      description: 'É mais organização, interação e conveniência.',
      picture: 'message',
    },
    {
      title: 'Gostou?',
      description: 'Comente sobre essa novidade com o gestor do seu condomínio.',
      picture: 'recommend',
    },
  ];
}

import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Showcase, type Slide } from '../../showcase.component';

@Component({
  selector: 'product-led-growth-share-key-page',
  imports: [Showcase],
  template: `<plg-showcase campaign="cp2_ac_gatekepper_key_slide_" pictureFirst [slides]="slides" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthShareKeyPage {
  protected readonly slides: Slide[] = [
    {
      title: 'Vamos falar de controle de acesso?',
      description: 'Temos a solução <b>IDEAL</b> para os seus desafios de segurança.',
      picture: 'shield',
    },
    {
      title: 'O seu condomínio mais inteligente e seguro',
      description:
        'Compartilhe <b>CHAVES VIRTUAIS</b> com seus visitantes e facilite o acesso.<p> Sem a necessidade de portaria ou interfones</p>',
      picture: 'virtual-key',
    },
    { title: 'Gostou?', description: 'Comente com o gestor de seu condomínio!', picture: 'recommend' },
  ];
}

import type { PageName } from '@/app/pages';

interface Slide {
  title: string;
  /** May hold markup. */
  description: string;
  /** One of the pictures in assets/imgs/plg/showcases.svg. */
  picture: string;
}

interface Showcase {
  /** What each slide is reported as, with its number behind. */
  campaign: string;
  slides: Slide[];
  /** The pictures stand above the texts. */
  pictureFirst?: boolean;
}

const recommendation: Slide = {
  title: 'Gostou?',
  description: 'Recomende ao gestor do seu condomínio a ativação desse módulo.',
  picture: 'recommend',
};

/** What the app shows of modules that a portal does not have. */
export const showcases: { [Name in PageName]?: Showcase } = {
  'product-led-growth-share-key': {
    campaign: 'cp2_ac_gatekepper_key_slide_',
    pictureFirst: true,
    slides: [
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
    ],
  },
  'product-led-growth-booking': {
    campaign: 'cp3_booking_key_slide_',
    slides: [
      {
        title: 'Quer ter reservas do salão de festas, de mudanças e outros aqui no aplicativo?',
        description: 'É mais transparência, comodidade e segurança.',
        picture: 'booking',
      },
      {
        title: 'Gostou?',
        description: 'Recomende ao gestor do seu condomínio a ativação desse módulo.',
        picture: 'recommend',
      },
    ],
  },
  'product-led-growth-send-message': {
    campaign: 'cp3_message_key_slide_',
    slides: [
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
    ],
  },
  'product-led-growth-gatekeeper': {
    campaign: 'cp3_gatekeeper_key_slide_',
    slides: [
      {
        title: 'Facilite a chegada de seu visitante.',
        description: 'Pré-autorize via Aplicativo.',
        picture: 'gatekeeper',
      },
      recommendation,
    ],
  },
  'product-led-growth-camera': {
    campaign: 'cp3_camera_key_slide_',
    slides: [
      {
        title: 'Conecte as câmeras do condomínio aqui e tenha tudo em um só lugar.',
        description: 'É mais transparência, comodidade e segurança.',
        picture: 'camera',
      },
      recommendation,
    ],
  },
  'product-led-growth-billing': {
    campaign: 'cp3_billing_key_slide_',
    slides: [
      {
        title: 'Quer ter os seus boletos aqui no aplicativo?',
        description: 'É mais agilidade e praticidade.',
        picture: 'billing',
      },
      recommendation,
    ],
  },
};

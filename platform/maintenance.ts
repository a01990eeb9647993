// What is looked after in the condominium time and again. Its people read about it; those at the gate don't.
import { memberOf, moment, paged, portalOf, refusal, type Api, type Call } from './api.ts';
import { paper, place } from './files.ts';
import type { Platform } from './platform.ts';

interface Attachment {
  name: string;
  url: string;
  is_image: boolean;
}

/**
 * One past turn of a plan. The postponed one in the samples has no provider and a value of 0.
 */
interface Entry {
  type: 'fulfilled' | 'postponed';
  date: string;
  provider: string | null;
  value: number;
  description: string | null;
  files: Attachment[];
}

interface Plan {
  id_maintenance: number;
  id_portal: number;
  name: string;
  /**
   * Null means that no day is set, as for Fachada.
   */
  next_maintenance: string | null;
  warranty_end_date: string | null;
  description: string;
  provider: string | null;
  files: Attachment[];
  historic: Entry[];
}

/**
 * Both helpers add the file ending to the shown name only; the address is made from the bare name.
 */
const document = (name: string): Attachment => ({ name: `${name}.pdf`, url: paper(name).url, is_image: false });
const photo = (name: string): Attachment => ({ name: `${name}.jpg`, url: place(name), is_image: true });

/**
 * Takes the days as a positive count into the past: done(80, ...) lies 80 days before today.
 */
const done = (days: number, provider: string | null, value: number, description: string | null = null): Entry => ({
  type: 'fulfilled',
  date: moment(-days),
  provider,
  value,
  description,
  files: [],
});

/** The days until the next turn, and what else is known. */
const plans: [name: string, days: number | null, more?: Partial<Plan>][] = [
  [
    'Elevadores',
    -12,
    {
      provider: 'Sobe e Desce Elevadores',
      description: 'Revisão mensal das quatro cabines, com teste do freio de emergência.',
      warranty_end_date: moment(400),
      files: [document('Manual dos elevadores'), photo('Casa de máquinas')],
      historic: [
        {
          ...done(43, 'Sobe e Desce Elevadores', 1850, 'Troca dos cabos da cabine 2.'),
          files: [document('Laudo dos cabos'), photo('Cabos novos')],
        },
        {
          type: 'postponed',
          date: moment(-50),
          provider: null,
          value: 0,
          description: 'Adiada pelo feriado.',
          files: [],
        },
        done(80, 'Sobe e Desce Elevadores', 1640),
      ],
    },
  ],
  ['Extintores', -1, { provider: 'Chama Segura', files: [photo('Extintor do hall'), photo('Extintor da garagem')] }],
  ['Gerador', 0, { files: [document('Plano de carga')], historic: [done(180, null, 420, 'Troca do óleo.')] }],
  ['Bombas da piscina', 6, { provider: 'Água Clara Piscinas' }],
  ['Portões da garagem', 7],
  ['Para-raios', 190, { warranty_end_date: moment(-30) }],
  ['Fachada', null, { description: 'Pintura e revisão do rejunte a cada cinco anos.' }],
  ...['Caixas-d’água', 'Interfones', 'Iluminação de emergência', 'Jardins', 'Playground', 'Sauna', 'Telhado'].map(
    (name, i): [string, number] => [name, 30 + i * 17],
  ),
  ...Array.from({ length: 12 }, (_, i): [string, number] => [`Hidrômetros do ${i + 1}º andar`, 240 + i]),
];

/**
 * Builds the plans of portal 1 from the table, numbered by position: Elevadores is 900, Fachada
 * 906 and the last of the water meters 925. What a row adds comes last and replaces the defaults.
 * The copy is shallow, so files and history given in a row are the same arrays on each call.
 */
export const data = (): Plan[] =>
  plans.map(([name, days, more], i) => ({
    id_maintenance: 900 + i,
    id_portal: 1,
    name,
    next_maintenance: days === null ? null : moment(days),
    warranty_end_date: null,
    description: '',
    provider: null,
    files: [],
    historic: [],
    ...more,
  }));

/**
 * Takes the role from the membership in the given portal, since it may differ between portals. It
 * refuses by throwing, so a route needs no test of its own after the call.
 */
function check(c: Call, id_portal: number) {
  if (memberOf(c, id_portal).role === 'employee') throw refusal(403, 'Você não tem acesso às manutenções.');
}

export function routes(api: Api, { data }: Platform) {
  api.get('/maintenance', c => {
    const { id_portal } = portalOf(c);
    check(c, id_portal);
    // The plans of all portals share one list, so each answer has to be narrowed to the portal at
    // hand.
    const rows = data.maintenance.filter(plan => plan.id_portal === id_portal);
    return paged(c, rows, ({ name }) => name);
  });
  api.get('/maintenance/:id', c => {
    // The path gives text and the plans hold numbers, hence the conversion. Text that isn't a
    // number becomes NaN, equals nothing and ends in the 404.
    const plan = data.maintenance.find(({ id_maintenance }) => id_maintenance === Number(c.req.param('id')));
    if (!plan) throw refusal(404, 'Manutenção não encontrada.');
    // Checked after the search, because the plan itself says which portal counts. An unknown
    // number therefore gets 404 whatever the role.
    check(c, plan.id_portal);
    return c.json(plan);
  });
}

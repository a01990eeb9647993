// What the people of the condominiums have written to each other.
import { paper, place, type FileRecord } from './files.ts';
import { flows } from './task-form-flows.ts';
import { accounts } from './users.ts';

/**
 * In the years of `history`, `administrative_issues` and `provider` are the boxes whose messages
 * only the author and the staff may read, and `warning` is written by the manager alone.
 */
export type Box =
  | 'administrative_issues'
  | 'general'
  | 'classifieds'
  | 'recommendations'
  | 'lost_and_found'
  | 'surveys'
  | 'warning'
  | 'provider';

export type Status = 'opened' | 'in_progress' | 'waiting' | 'closed';

/**
 * What a client gets of a `FileRecord`. Inside this module the name hides the platform's own
 * `File`.
 */
export interface File {
  id_file: number;
  name: string;
  url: string;
  is_image: boolean;
}

/**
 * The id is missing while the messages are being written down; `board` gives it when all of them
 * are in order.
 */
interface Reply {
  id_message_reply: number;
  id_user: number;
  description: string;
  date: string;
  files: File[];
}

/** What a manager has to decide about a message, or about the request that it stands for. */
interface Moderation {
  /**
   * Left out when the decision is about the message itself, as with the pram in the classifieds.
   */
  type?: 'new_user' | 'booking' | 'access_device' | 'new_adm_unit';
  title: string;
  /** The registration still lacks data. */
  incomplete?: boolean;
}

export interface Task {
  id_task: number;
  flow: { id_flow: number; name: string; client_process: boolean };
  /** Its place in the flow's steps. */
  step: number;
  /**
   * The moment of closing, or null while the task is running.
   */
  closed: string | null;
  id_responsible: number;
  members: number[];
  tags: { title: string; color: string }[];
  until: string | null;
  deadline: string | null;
  end_deadline: string | null;
  duration: string | null;
  deadline_sla: string;
  deadline_sla_expected: string;
}

/**
 * A missing `readers` and an empty one mean opposite things: without the list everybody reads the
 * message, with an empty one just the author and the staff. Code that fills in a default here
 * would hide public messages, and code that drops empty lists would open private ones.
 */
export interface Message {
  id_message: number;
  id_portal: number;
  box: Box;
  id_user: number;
  subject: string;
  description: string;
  /** Markup, in notices that were written on the web portal. */
  body?: string;
  created: string;
  status: Status;
  /** Who may read it besides its author and the staff. Without a list everybody may. */
  readers?: number[];
  files: File[];
  replies: Reply[];
  fixed: boolean;
  can_reply: boolean;
  /** By `id_user`. */
  starred: number[];
  /**
   * `board` enters the author. A list given with the message replaces that one and is not added to
   * it, so the author must be named again, as in the message about the leak.
   */
  followers: number[];
  snoozed: Record<number, string>;
  gut?: Record<'G' | 'U' | 'T', number>;
  id_responsible?: number;
  deadline?: string;
  moderation?: Moderation;
  /** Of a message to a service provider. */
  provider?: { id_provider: number; category: string };
  /** By `id_survey`. */
  polls: number[];
  task?: Task;
}

const { resident, manager, gatekeeper } = accounts;

/** A moment some days before now, or after it. */
export const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString();

/**
 * Shared by everything that calls `attach`, also after the board has been built, so new files go
 * on from the last id. `board` sets it back to 0, so files attached before a second call share ids
 * with the new ones.
 */
let lastFile = 0;
/**
 * Each call takes a new id, so the same record attached twice gives two files. Whether it is an
 * image depends on the type alone, not on the name.
 */
export const attach = ({ url, type, original_name }: FileRecord): File => ({
  id_file: ++lastFile,
  name: original_name,
  url,
  is_image: type.startsWith('image/'),
});
/**
 * The picture is drawn by `place` from the name, which also becomes the file name: `Capacete` is
 * shown as `Capacete.svg`. The empty `uuid` is there for the type; `attach` does not read it.
 */
const photo = (name: string) =>
  attach({ uuid: '', url: place(name), type: 'image/svg+xml', original_name: `${name}.svg` });

/**
 * `days` is the age of the reply counted from now, not from the message: the leak was reported 0.6
 * days ago and first answered 0.5 days ago, 2.4 hours later.
 */
const reply = (
  id_user: number,
  days: number,
  description: string,
  files: File[] = [],
): Omit<Reply, 'id_message_reply'> => ({
  id_user,
  date: daysAgo(days),
  description,
  files,
});

/**
 * `days` must stay in third place, because `board` sorts by index 2. It is an age, so a larger
 * number is an older message.
 */
type Written = [box: Box, id_user: number, days: number, subject: string, description: string, more?: More];
/**
 * May set nearly any field of the message, and what it sets wins over the defaults in `board`. The
 * replies are apart because they have no ids yet.
 */
type More = Partial<Omit<Message, 'replies'>> & { replies?: Omit<Reply, 'id_message_reply'>[] };

/** A task at the first step of its flow, in time. */
export function task(id_task: number, id_flow: number, part: Partial<Task> = {}): Task {
  // The flow must exist, or this throws. Only three of its fields are copied; the steps stay in
  // `flows`, and `step` counts from 0 into them.
  const { name, client_process } = flows.find(flow => flow.id_flow === id_flow)!;
  // A negative age lies ahead, so both `deadline_sla` dates are in three days. `part` comes last
  // and replaces whole fields: task 501 brings its own tags and expected date but keeps the
  // manager as responsible.
  return {
    id_task,
    flow: { id_flow, name, client_process },
    step: 0,
    closed: null,
    id_responsible: manager,
    members: [],
    tags: [],
    until: null,
    deadline: null,
    end_deadline: null,
    duration: null,
    deadline_sla: daysAgo(-3),
    deadline_sla_expected: daysAgo(-3),
    ...part,
  };
}

/** The newest messages of the first portal. */
const written = (): Written[] => [
  [
    'lost_and_found',
    gatekeeper,
    0.05,
    'Chave com chaveiro azul na piscina',
    'Foi encontrada hoje cedo em uma espreguiçadeira. Está na portaria.',
    { files: [photo('Chave na portaria')] },
  ],
  [
    'classifieds',
    14,
    0.1,
    'Vendo carrinho de bebê, pouco uso',
    'Aceita qualquer bebê até 15 kg. Fica na família desde 2023. R$ 350,00.',
    { files: [photo('Carrinho de bebê')], moderation: { title: 'Vendo carrinho de bebê, pouco uso' } },
  ],
  [
    'administrative_issues',
    26,
    0.3,
    'Cadastro de morador: Vinícius Rezende',
    'Pede para entrar na Torre Jacarandá, apartamento 22.',
    { readers: [], moderation: { type: 'new_user', title: 'Novo morador: Vinícius Rezende' } },
  ],
  [
    'administrative_issues',
    25,
    0.9,
    'Cadastro de morador: Beatriz Ferreira',
    'Pede para entrar na Torre Ipê, apartamento 52.',
    { readers: [], moderation: { type: 'new_user', title: 'Novo morador: Beatriz Ferreira', incomplete: true } },
  ],
  [
    'administrative_issues',
    9,
    1.2,
    'Reserva do salão de festas',
    'Aniversário de 5 anos, com 40 convidados, no próximo sábado, das 14h às 19h.',
    { readers: [], moderation: { type: 'booking', title: 'Reserva do salão de festas' } },
  ],
  [
    'warning',
    manager,
    0.4,
    'Falta de água na quinta-feira, das 9h às 13h',
    'A caixa d’água da Torre Ipê será limpa. Guarde água para o almoço e deixe os registros fechados.\nDúvidas: ramal 9 da portaria.',
    { fixed: true, can_reply: false, followers: [resident, manager] },
  ],
  [
    'surveys',
    manager,
    2,
    'Horário da piscina no verão',
    'Vote até o fim da semana. Cada apartamento tem um voto.',
    {
      fixed: true,
      polls: [1, 2],
    },
  ],
  [
    'administrative_issues',
    resident,
    0.6,
    'Vazamento no teto da garagem, em cima da vaga 42',
    'Pinga desde ontem à noite, bem em cima do carro. Coloquei um balde, mas ele enche em duas horas.',
    {
      status: 'in_progress',
      files: [photo('Teto da garagem'), photo('Balde na vaga 42')],
      gut: { G: 4, U: 4, T: 3 },
      id_responsible: 101,
      deadline: daysAgo(-2),
      followers: [resident, manager, 101],
      replies: [
        reply(manager, 0.5, 'Obrigado por avisar, Ana. O seu José já está vendo.'),
        reply(gatekeeper, 0.45, 'O registro do 2º andar foi fechado. Parou de pingar?'),
        reply(resident, 0.4, 'Parou! Só ficou a mancha no teto.', [photo('Mancha no teto')]),
      ],
    },
  ],
  [
    'provider',
    manager,
    1.5,
    'Elevador social da Torre Ipê para no 3º andar',
    'A porta abre e fecha três vezes antes de seguir.',
    {
      status: 'in_progress',
      readers: [resident, 8, 19],
      provider: { id_provider: 4, category: 'Elevador parado' },
      task: task(501, 1, {
        step: 1,
        members: [gatekeeper, resident, 8, 19],
        tags: [
          { title: 'Urgente', color: 'rgb(207, 14, 14)' },
          { title: 'Torre Ipê', color: 'rgb(56, 142, 60)' },
        ],
        until: 'with_date_finish',
        deadline: daysAgo(-1),
        end_deadline: daysAgo(-1.2),
        deadline_sla_expected: daysAgo(-5),
      }),
    },
  ],
  [
    'provider',
    14,
    1.7,
    'Mudança para a Torre Jacarandá',
    'Chegamos na quinta-feira com o caminhão.',
    { readers: [], provider: { id_provider: 1, category: 'Mudança' }, task: task(503, 2) },
  ],
  [
    'provider',
    11,
    2.1,
    'Furadeira às sete da manhã, de novo',
    'É a terceira vez nesta semana.',
    { readers: [], provider: { id_provider: 1, category: 'Barulho' }, task: task(504, 3) },
  ],
  [
    'provider',
    manager,
    30,
    'Troca dos cabos do elevador de serviço',
    'Serviço previsto no contrato de manutenção.',
    {
      status: 'closed',
      readers: [],
      provider: { id_provider: 4, category: 'Manutenção preventiva' },
      task: task(502, 1, {
        step: 4,
        closed: daysAgo(21),
        members: [gatekeeper],
        deadline_sla: daysAgo(20),
        deadline_sla_expected: daysAgo(22),
      }),
    },
  ],
  [
    'general',
    15,
    0.7,
    'Alguém vai para a Paulista às 7h30?',
    'Saio todo dia nesse horário e tenho dois lugares no carro. Podemos dividir o estacionamento.',
    { replies: [reply(17, 0.6, 'Eu vou às terças e quintas!'), reply(15, 0.55, 'Combinado, te espero no subsolo 1.')] },
  ],
  [
    'recommendations',
    21,
    1.1,
    'Encanador de confiança: seu Nivaldo',
    'Trocou o sifão da cozinha em meia hora, cobrou R$ 120,00 e deixou tudo limpo. (11) 90000-7788',
    { starred: [resident] },
  ],
  [
    'warning',
    manager,
    3,
    'Assembleia ordinária: convocação e pauta',
    'A convocação e a prestação de contas estão anexas.',
    {
      body: '<p>Convidamos todos os moradores para a <b>assembleia ordinária</b>, no salão de festas.</p><ul><li>Contas do ano</li><li>Orçamento</li><li>Eleição do conselho</li></ul>',
      files: [attach(paper('Convocação')), attach(paper('Prestação de contas'))],
    },
  ],
  [
    'classifieds',
    12,
    2.2,
    'Bicicleta infantil aro 16',
    'Com rodinhas e capacete. R$ 280,00, retirar na Torre Ipê.',
    { files: [photo('Bicicleta'), photo('Capacete')] },
  ],
  [
    'administrative_issues',
    7,
    2.6,
    'Interfone do 11 está mudo',
    'Chama, mas ninguém ouve ninguém.',
    { status: 'waiting', readers: [] },
  ],
  [
    'provider',
    10,
    3.1,
    'Segunda via do boleto de dezembro',
    'O arquivo que recebi não abre no banco.',
    { readers: [], provider: { id_provider: 1, category: 'Segunda via de boleto' } },
  ],
  ['surveys', manager, 28, 'Luz de LED na garagem', 'Obrigado a quem votou!', { polls: [3] }],
  ['surveys', manager, 1.8, 'Um nome para o novo jardim', 'A votação abre depois de amanhã.', { polls: [4] }],
  ['surveys', 19, 4.4, 'Festa junina', 'A festa ficou para julho.', { polls: [5] }],
  [
    'general',
    11,
    5,
    'Turma de ioga no jardim, aos sábados',
    'Às 8h, com a professora Inês. A primeira aula é por conta da casa. Tragam um tapetinho!',
    { replies: [reply(resident, 4.8, 'Quero! Posso levar uma amiga?')] },
  ],
  [
    'lost_and_found',
    20,
    5.5,
    'Perdi um fone de ouvido branco na academia',
    'Está na caixinha, com um adesivo de girassol.',
  ],
];

/**
 * Each one starts with its preposition, because it is put into the subject right where the
 * ellipsis was.
 */
const places = [
  'no hall da Torre Ipê',
  'no hall da Torre Jacarandá',
  'na garagem, subsolo 1',
  'na garagem, subsolo 2',
  'no 2º andar da Torre Ipê',
  'no 4º andar da Torre Jacarandá',
  'na academia',
  'no salão de festas',
  'na piscina',
  'no bicicletário',
  'na lavanderia',
  'no playground',
  'na churrasqueira',
];

/** What people have been writing about for years. The ones with an ellipsis go on with a place. */
const topics: [box: Box, subject: string, description: string][] = [
  ['administrative_issues', 'Lâmpada queimada…', 'Está bem escuro à noite. Podem trocar?'],
  ['general', 'Barulho depois das 22h…', 'Tem criança dormindo. Vamos combinar um horário?'],
  ['administrative_issues', 'Infiltração…', 'A mancha cresceu desde a última chuva.'],
  ['classifieds', 'Vendo micro-ondas de 20 litros', 'Funciona bem, só está sem o prato. R$ 150,00.'],
  ['warning', 'Limpeza e dedetização…', 'O espaço fica fechado das 8h às 17h.'],
  ['administrative_issues', 'Porta que não fecha…', 'Fica encostada e qualquer um entra.'],
  ['lost_and_found', 'Guarda-chuva esquecido…', 'É preto, de cabo de madeira. Deixei na portaria.'],
  ['recommendations', 'Diarista cuidadosa: dona Neide', 'Vem às quartas e tem referências de três vizinhos.'],
  ['administrative_issues', 'Cheiro de gás…', 'Percebi agora, ao passar por ali.'],
  ['general', 'Quem tem uma furadeira para emprestar?', 'Preciso por meia hora, para pendurar um quadro.'],
  ['classifieds', 'Alugo vaga de garagem', 'Coberta, perto do elevador. R$ 250,00 por mês.'],
  ['warning', 'Obra programada…', 'Começa às 9h e termina às 16h. Agradecemos a compreensão.'],
  ['administrative_issues', 'Câmera parada…', 'A luz vermelha não acende mais.'],
  ['recommendations', 'Pediatra perto daqui', 'Atende aos sábados e responde às mensagens.'],
  ['lost_and_found', 'Brinquedo encontrado…', 'Um dinossauro verde espera o dono na portaria.'],
  ['provider', 'Segunda via do boleto', 'O código de barras não passa no banco.'],
  ['general', 'Doação de livros infantis…', 'Deixei uma caixa. É só pegar!'],
];

/** The years before: message by message, twice a day or so. */
function history(length: number): Written[] {
  // Nothing here is random: the same `i` gives the same topic, place, author and state each time,
  // so ids and texts stay the same from one start to the next.
  return Array.from({ length }, (_, i) => {
    const [box, subject, description] = topics[i % topics.length]!;
    // The 17 topics come round in turn, and each time a topic returns it has moved on by eight of
    // the 13 places. The burnt-out lamp is in the hall of Torre Ipê at 0 and, at 17, with (85 + 1)
    // % 13 = 8, by the pool.
    const where = places[(i * 5 + Math.floor(i / topics.length)) % places.length]!;
    // Steps of three through 14 people reach all of them before anybody repeats: 0 is user 1, and
    // 1 is user 8 at index 3.
    const author = box === 'warning' ? manager : [1, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18][(i * 3) % 14]!;
    const isIssue = box === 'administrative_issues' || box === 'provider';
    // Requests go through four states and the other messages through two, since nobody works on a
    // classified or a chat.
    const recent: Status[] = isIssue ? ['waiting', 'opened', 'closed', 'in_progress'] : ['opened', 'closed'];
    // The newest is six days old and each further one 0.55 days, about 13 hours, older. The first
    // 120, which reach back some 71 days, have varied states, and all before them are closed.
    // Subjects without an ellipsis stay as they are.
    return [
      box,
      author,
      6 + i * 0.55,
      subject.replace('…', ` ${where}`),
      description,
      {
        status: i < 120 ? recent[i % recent.length] : 'closed',
        ...(isIssue && { readers: [] }),
        ...(box === 'provider' && { provider: { id_provider: 1, category: subject } }),
      },
    ];
  });
}

/**
 * The second author has to belong to the portal, and in portal 3 that is the newcomer.
 */
const elsewhere = (id_portal: number): Written[] => [
  [
    'warning',
    manager,
    1,
    'Bem-vindos ao aplicativo',
    'Por aqui ficam os avisos, os pedidos à administração e as conversas entre vizinhos.',
    { fixed: true },
  ],
  [
    'general',
    id_portal === 3 ? accounts.newcomer : 1,
    2,
    'Alguém indica um chaveiro?',
    'A fechadura da entrada emperrou.',
  ],
];

export function board(): Message[] {
  // Has to happen before `written` runs, because the photos take their ids there. This way the
  // first photo is file 1 on each call.
  lastFile = 0;
  // Portal 1 gets everything from `written` and `history`, portals 2 to 4 get two messages each,
  // and portal 5 starts with an empty board.
  const rows = [
    ...[...written(), ...history(2400)].map(message => ({ id_portal: 1, message })),
    ...[2, 3, 4].flatMap(id_portal => elsewhere(id_portal).map(message => ({ id_portal, message }))),
  ];
  // Oldest first, so that ids grow with time. The sorting is needed because `written` is not in
  // order of age and has messages of 28 and 30 days that belong among those of `history`.
  const created = rows.sort((a, b) => b.message[2] - a.message[2]);
  let lastReply = 0;
  // The oldest of the 2429 messages gets 1000 and the newest, the key by the pool, 3428. The
  // defaults stand before `more` so that it can replace them, and the replies after it because
  // they still need their ids. Each message gets lists of its own, so a star on one does not show
  // on another. The final `reverse` puts the newest first without touching the ids.
  return created
    .map(({ id_portal, message: [box, id_user, days, subject, description, { replies = [], ...more } = {}] }, i) => ({
      id_message: 1000 + i,
      id_portal,
      box,
      id_user,
      subject,
      description,
      created: daysAgo(days),
      status: 'opened' as const,
      files: [],
      fixed: false,
      can_reply: true,
      starred: [],
      followers: [id_user],
      snoozed: {},
      polls: [],
      ...more,
      replies: replies.map(written => ({ ...written, id_message_reply: ++lastReply })),
    }))
    .reverse();
}

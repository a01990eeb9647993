// What a condominium takes in and spends: accounts in four levels and the postings of each month. Everything follows from
// the tables here whenever it is asked for, and so costs no start any time.
import { paper, place } from './files.ts';
import type { Portal } from './portals.ts';

export interface Account {
  id: number;
  title: string;
  type: 'revenue' | 'expense';
  /** The accounts above it, the nearest last. */
  path: string[];
  accounts: Account[];
}

export interface Posting {
  id_general_ledger_transaction: number;
  id_general_ledger_account: number;
  date_transaction: string;
  value: number;
  description: string;
  has_file: 0 | 1;
  files?: PostingFile[];
}

export interface PostingFile {
  id_general_ledger_transaction_file: number;
  id_general_ledger_transaction: number;
  id_portal: number;
  name: string;
  title?: string;
  extension: string;
  file_url?: string;
}

export interface Group {
  id: number;
  title: string;
  type: Account['type'];
  month: number;
  year: number;
  amount_realized: number;
  /** Some accounts without any others below them come with an empty list, some with none. */
  groups?: Group[];
}

const today = new Date();
/** A month by its distance from the last one in the books, which lies two months back. */
export function bookedMonth(back = 0): { year: number; month: number } {
  const date = new Date(Date.UTC(today.getFullYear(), today.getMonth() - 2 - back));
  return { year: date.getUTCFullYear(), month: date.getUTCMonth() + 1 };
}

const last = bookedMonth();
/** The months with postings: the books begin in March, and the last year is not over. */
const books: Record<number, [first: number, last: number]> = {
  [last.year]: [1, last.month],
  [last.year - 1]: [1, 12],
  [last.year - 2]: [3, 12],
};
/** The latest comes first. */
export const years = Object.keys(books).map(Number).reverse();
export const monthsOf = (year: number): number[] => {
  const [first, last] = books[year] ?? [1, 0];
  return Array.from({ length: last - first + 1 }, (_, i) => first + i);
};
/** In the first year there was only one division to charge, and the garages came last. */
export const divisionsOf = ({ divisions, administrative }: Portal, year: number) =>
  [...divisions, ...administrative].slice(0, year - last.year + 3);

type Branch = [title: string, second: string[], below: Record<string, string[]>];

const chart: Record<Account['type'], Branch[]> = {
  revenue: [
    [
      'Taxas dos apartamentos',
      ['Taxa de condomínio', 'Fundo de reserva', 'Taxa extra da fachada'],
      { 'No prazo': ['Boleto', 'Débito automático', 'Pix'], 'Em atraso': ['Principal', 'Multa', 'Juros'] },
    ],
    [
      'Uso das áreas comuns',
      ['Salão de festas', 'Churrasqueira', 'Quadra'],
      { Reservas: ['Taxa de uso', 'Taxa de limpeza'], Danos: [] },
    ],
    ['Rendimentos da aplicação', [], {}],
  ],
  expense: [
    [
      'Pessoal',
      ['Portaria', 'Limpeza', 'Zeladoria', 'Jardinagem', 'Recepção'],
      {
        Remuneração: ['Salários', 'Horas extras', 'Adicional noturno', 'Férias', '13º salário'],
        Encargos: ['INSS', 'FGTS', 'PIS'],
        Benefícios: ['Vale-transporte', 'Vale-refeição', 'Cesta básica', 'Plano de saúde'],
      },
    ],
    [
      'Manutenção',
      [
        ...['Elevadores', 'Bombas', 'Portões', 'Gerador', 'Interfones', 'Telhado'],
        ...['Fachada', 'Garagem', 'Piscina', 'Academia', 'Quadra'],
      ],
      {
        Serviços: ['Contrato mensal', 'Visita de urgência', 'Laudo técnico'],
        Material: ['Peças', 'Ferramentas', 'Frete'],
      },
    ],
    [
      'Água, luz e gás',
      ['Água e esgoto', 'Energia elétrica', 'Gás encanado'],
      { 'Áreas comuns': ['Consumo', 'Taxas e impostos'], 'Apartamentos': ['Consumo', 'Taxas e impostos'] },
    ],
    [
      'Segurança',
      ['Câmeras', 'Alarmes', 'Cercas', 'Controle de acesso', 'Luzes de emergência', 'Combate a incêndio'],
      { Serviços: ['Monitoramento', 'Instalação'], Material: ['Equipamentos', 'Cabos'] },
    ],
    [
      'Administração',
      [
        ...['Administradora', 'Contabilidade', 'Seguro do prédio', 'Cartório'],
        ...['Tarifas bancárias', 'Correios', 'Assembleias'],
      ],
      {},
    ],
    ['Pequenas compras', [], {}],
  ],
};

function makeAccounts() {
  const all: Account[] = [];
  const add = (type: Account['type'], title: string, above?: Account) => {
    const account: Account = {
      id: 7001 + all.length,
      title,
      type,
      path: above ? [...above.path, above.title] : [],
      accounts: [],
    };
    all.push(account);
    above?.accounts.push(account);
    return account;
  };
  for (const type of ['revenue', 'expense'] as const) {
    for (const [title, second, below] of chart[type]) {
      const first = add(type, title);
      for (const name of second) {
        const parent = add(type, name, first);
        for (const [part, details] of Object.entries(below)) {
          const last = add(type, part, parent);
          for (const detail of details) add(type, detail, last);
        }
      }
    }
  }
  return all;
}

let made: Account[] | undefined;
export const accounts = () => (made ??= makeAccounts());

/** A number below `limit` that looks drawn and is always the same. */
const drawn = (seed: number, limit: number) => (Math.imul(seed, 2654435761) >>> 8) % limit;

export const firstId = (account: number, year: number, month: number) =>
  ((account * 100 + year - 2000) * 100 + month) * 100;

const countOf = ({ id, title, type }: Account, month: number) =>
  title === 'Pequenas compras' ? 70 : type === 'revenue' ? 6 : 1 + drawn(id * 12 + month, 3);

/** What a month costs against the others. */
const season = [0.9, 0.8, 0.95, 1, 0.75, 1.1, 1, 0.85, 1.05, 0.9, 1.1, 1.4];

function valueOf({ title, type, path }: Account, id: number) {
  const cents = drawn(id, 70_000);
  if (title === 'Pequenas compras') return (900 + Math.round(cents / 10)) / 100;
  if (type === 'revenue') return (28_000 + cents * (path.length ? 1 : 3)) / 100;
  return Math.round(500 + cents * season[(Math.floor(id / 100) % 100) - 1]!) / 100;
}

/** The ids of an account's postings of one month, those of some divisions only if `divisions` names them. */
function idsOf(portal: Portal, account: Account, year: number, month: number, divisions?: number[]) {
  if (account.accounts.length || !monthsOf(year).includes(month)) return [];
  const all = divisionsOf(portal, year);
  const first = firstId(account.id, year, month);
  return Array.from({ length: countOf(account, month) }, (_, i) => first + i).filter(
    id => !divisions || divisions.includes(all[id % all.length]!.id_division),
  );
}

export const postingsOf = (...wanted: Parameters<typeof idsOf>): Posting[] => {
  const [portal, account, year, month] = wanted;
  return idsOf(...wanted).map(id => posting(portal, account, id, year, month));
};

function posting(portal: Portal, account: Account, id: number, year: number, month: number): Posting {
  const i = id % 100;
  const units = portal.divisions.flatMap(({ name, units }) => units.map(unit => `${name} ${unit.name}`));
  const paid = account.type === 'expense' ? `nota ${1000 + drawn(id, 9000)}` : units[drawn(id, units.length)]!;
  const [files, has_file] = attachments(portal, id);
  return {
    id_general_ledger_transaction: id,
    id_general_ledger_account: account.id,
    date_transaction: `${year}-${String(month).padStart(2, '0')}-${String(1 + ((i * 5 + account.id) % 28)).padStart(2, '0')}`,
    value: valueOf(account, id),
    description: `${[...account.path.slice(1, 2), account.title].join(': ')}, ${paid}`,
    has_file,
    ...(files && { files }),
  };
}

type Attached = [name: string, extension: string, title?: string, url?: string];

/** What is attached to the postings of an account, in turn. Without a list of their own, files are asked for. */
const kinds: { files: Attached[]; isListed?: boolean }[] = [
  { files: [['nota.pdf', 'pdf', 'Nota fiscal', paper('Nota fiscal').url]], isListed: true },
  {
    files: [
      ['recibo.pdf', 'PDF', 'Recibo'],
      ['antes.jpg', 'JPG', 'Antes', place('Antes do serviço')],
      ['orcamento.pdf', 'pdf', undefined, paper('Orçamento').url],
    ],
  },
  {
    files: [
      ['boleto.pdf', 'PDF'],
      ['comprovante.png', 'png', 'Comprovante'],
      ['depois.PNG', 'PNG', 'Depois', place('Depois do serviço')],
      ['nota.xml', 'xml', 'Nota eletrônica', ''],
    ],
    isListed: true,
  },
  // It says that there are some, but there are none.
  { files: [] },
];

export function filesOf({ id_portal }: Portal, id: number): PostingFile[] {
  const { files } = kinds[(id % 100) % (kinds.length + 1)] ?? { files: [] };
  return files.map(([name, extension, title, file_url], i) => ({
    id_general_ledger_transaction_file: id * 10 + i,
    id_general_ledger_transaction: id,
    id_portal,
    name,
    extension,
    ...(title && { title }),
    ...(file_url !== undefined && { file_url }),
  }));
}

function attachments(portal: Portal, id: number): [PostingFile[] | undefined, 0 | 1] {
  const kind = kinds[(id % 100) % (kinds.length + 1)];
  return [kind?.isListed ? filesOf(portal, id) : undefined, kind ? 1 : 0];
}

/** The posting with this id, if there is one. */
export function findPosting(portal: Portal, id: number): Posting | undefined {
  const account = accounts().find(account => account.id === Math.floor(id / 1_000_000));
  const [year, month] = [2000 + (Math.floor(id / 10_000) % 100), Math.floor(id / 100) % 100];
  const postings = account ? postingsOf(portal, account, year, month) : [];
  return postings.find(one => one.id_general_ledger_transaction === id);
}

const round = (amount: number) => Math.round(amount * 100) / 100;
export const sumOf = (groups: Group[]) =>
  round(groups.reduce((total, { amount_realized }) => total + amount_realized, 0));

/** A month's accounts with what went through them, in the order of the books. */
export function groupsOf(portal: Portal, year: number, month: number, divisions?: number[]): Group[] {
  const group = (account: Account): Group => {
    const { id, title, type } = account;
    const groups = account.accounts.map(group);
    const own = idsOf(portal, account, year, month, divisions).reduce(
      (sum, posting) => sum + valueOf(account, posting),
      0,
    );
    return {
      id,
      title,
      type,
      month,
      year,
      amount_realized: groups.length ? sumOf(groups) : round(own),
      ...((groups.length || id % 2) && { groups }),
    };
  };
  return accounts()
    .filter(({ path }) => !path.length)
    .map(group);
}

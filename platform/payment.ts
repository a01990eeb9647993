// What the condominium pays: its documents to pay with their suppliers, and the management's decisions on payments.
import { day, dayFirst, memberOf, moment, paged, portalOf, refusal, type Api, type Call } from './api.ts';
import { paper, type FileRecord } from './files.ts';
import type { Platform } from './platform.ts';

/**
 * A payment is identified by its process_number within a portal. Its history runs from the newest
 * decision to the oldest, and approved is null there where a decision was withdrawn.
 */
interface Approval {
  id_portal: number;
  id_division: number | null;
  process_number: number;
  account: string;
  status: 'pending' | 'approved' | 'rejected';
  /** Whether the management may decide on it: some payments are the council's. */
  canApprove: boolean;
  date_payment: string;
  value: number;
  supply: string;
  description: string;
  documents?: { title: string; extension: string; id_document: number; id_catalog: number }[];
  history?: { approved: boolean | null; commentary?: string; user?: { name: string }; created_at: string }[];
}

interface Supplier {
  id_supplier: number;
  name: string;
  cnpj: string;
}

interface Paybox {
  id_portal: number;
  id_supplier: number;
  supplier_name: string;
  value: string;
  due_date: string;
  status: number;
  files: FileRecord[];
}

function approvals(): Approval[] {
  // One counter serves all calls of attach, so document numbers never repeat among the payments:
  // the first gets 700 to 702, the second 703, the fourth 704. Inserting a document shifts the
  // numbers of those after it.
  let id_document = 700;
  const attach = (...titles: string[]) =>
    titles.map(title => ({ title, extension: '.pdf', id_document: id_document++, id_catalog: 31 }));
  // Fills in what a payment leaves out. The fields are spread last so that they win over the
  // defaults, and the position gives the number and the default date: the third payment, i = 2,
  // becomes 20412 and falls on day(2).
  const payment = (fields: Partial<Approval>, i: number): Approval => ({
    id_portal: 1,
    id_division: null,
    process_number: 20410 + i,
    account: '2.1.04 Manutenção predial',
    status: 'pending',
    canApprove: true,
    date_payment: day(i),
    value: 0,
    supply: '',
    description: '',
    ...fields,
  });
  const payments: Partial<Approval>[] = [
    {
      account: '2.1.02 Elevadores',
      date_payment: day(1),
      value: 3480.5,
      supply: 'Elevadores Horizonte Ltda.',
      description: 'Manutenção mensal dos quatro elevadores e troca dos cabos do elevador de serviço da Torre Ipê.',
      documents: attach('Nota fiscal 4821', 'Contrato de manutenção', 'Laudo dos cabos'),
      history: [
        {
          approved: null,
          user: { name: 'Paulo Mendes' },
          created_at: moment(-1, '18:20:00'),
        },
        {
          approved: true,
          commentary: 'Valor conforme o contrato.',
          user: { name: 'Paulo Mendes' },
          created_at: moment(-2, '09:05:00'),
        },
      ],
    },
    {
      id_division: 11,
      value: 12850,
      supply: 'Pinturas Boa Vista',
      description: 'Primeira parcela da pintura da fachada.',
      documents: attach('Orçamento aprovado'),
      history: [
        {
          approved: false,
          commentary: 'Falta a nota fiscal.\nPeçam ao fornecedor antes de reenviar.',
          user: { name: 'Helena Castro' },
          created_at: moment(-3, '14:05:00'),
        },
      ],
    },
    {
      canApprove: false,
      account: '3.2.01 Fundo de reserva',
      value: 148000,
      supply: 'Construtora Pedra Clara',
      description: 'Impermeabilização da laje da garagem. Depende do conselho.',
      documents: [],
    },
    {
      status: 'approved',
      account: '2.3.01 Água e esgoto',
      value: 9214.37,
      supply: 'Companhia de Águas',
      description: 'Conta do mês.',
      documents: attach('Fatura'),
      history: [{ approved: true, created_at: moment(-1, '10:00:00') }],
    },
    {
      status: 'rejected',
      id_division: 12,
      value: 690,
      supply: 'Jardins do Vale',
      description: 'Reposição de mudas.',
      history: [
        {
          approved: false,
          commentary: 'Já foi paga em outubro.',
          user: { name: 'Paulo Mendes' },
          created_at: moment(-1, '11:42:00'),
        },
      ],
    },
    { date_payment: day(25), value: 2100, supply: 'Seguradora Aliança', description: 'Seguro do prédio, 3 de 10.' },
    {
      status: 'approved',
      date_payment: day(-6),
      value: 5320.9,
      supply: 'Portaria Segura',
      description: 'Serviços de portaria.',
    },
  ];
  return payments.map(payment);
}

const trades = ['Elevadores', 'Pinturas', 'Jardins', 'Hidráulica', 'Portões', 'Limpeza', 'Extintores', 'Piscinas'];
const places = ['Aurora', 'Boa Vista', 'do Vale', 'Horizonte', 'São Jorge', 'Santa Rita'];

/**
 * Pairs eight trades with six places, 48 names in all. Numbers are given after sorting, so 500 to
 * 547 follow the alphabet.
 */
const suppliers = (): Supplier[] =>
  trades
    .flatMap(trade => places.map(place => `${trade} ${place}`))
    .sort((a, b) => a.localeCompare(b))
    .map((name, i) => ({ id_supplier: 500 + i, name, cnpj: `00.000.${500 + i}/0001-00` }));

export function data() {
  // The paybox takes its names and ids from this same list, which keeps every seeded bill tied to
  // a supplier that exists.
  const known = suppliers();
  const paybox = Array.from({ length: 24 }, (_, i): Paybox => {
    // Steps of 7 through 48 suppliers share no common factor, so the 24 bills all get different
    // ones; i = 7 wraps around to index 1.
    const { id_supplier, name } = known[(i * 7) % known.length]!;
    // Bills have from none to three files in turn: i = 4 has none, i = 6 has the first two titles.
    const files = ['Boleto', 'Nota fiscal', 'Medição'].slice(0, i % 4).map(title => paper(`${title} ${name}`));
    // Due dates go down as i goes up, from day(20) to day(-3).
    const due_date = dayFirst(day(20 - i));
    // The amount is text with two decimals, the form that the POST route demands: i = 2 gives
    // 118.4 + 4 * 97.35, "507.80".
    const value = (118.4 + i * i * 97.35).toFixed(2);
    return { id_portal: 1, id_supplier, supplier_name: name, value, due_date, status: i < 3 ? 0 : 1, files };
  });
  return { approvals: approvals(), paybox, suppliers: known };
}

/**
 * Indexed by status_approval: 0 withdraws a decision, 1 approves, 2 rejects. The two lists in the
 * PUT route below keep the same order and must change together with this one.
 */
const outcomes = ['Aprovação removida', 'Pagamento aprovado', 'Pagamento rejeitado'];

export function routes(api: Api, platform: Platform) {
  const { payment, files, users } = platform.data;
  // The gate of nearly every route here: it refuses members who aren't managers and returns the
  // portal's id, by which the callers then filter their rows.
  const managed = (c: Call) => {
    const portal = portalOf(c);
    if (memberOf(c).role !== 'manager') throw refusal(403, 'Os pagamentos são da administração.');
    return portal.id_portal;
  };

  api.get('/approval_payment', c => {
    const id_portal = managed(c);
    // Dates are compared as text, so an empty start lies before every date and '9999' after those
    // of the years in use. A division that isn't given becomes the text 'null', the same as a
    // client that sends null in the query.
    const { start_date = '', end_date = '9999', processed, id_division = 'null' } = c.req.query();
    // With processed=true the list holds payments of every status, pending ones too; otherwise
    // only the pending. An empty result is answered with 204 and no body, so clients can't count
    // on an array.
    const found = payment.approvals
      .filter(row => row.id_portal === id_portal && row.date_payment >= start_date && row.date_payment <= end_date)
      .filter(({ status }) => processed === 'true' || status === 'pending')
      .filter(row => id_division === 'null' || row.id_division === Number(id_division));
    return found.length ? c.json(found) : c.body(null, 204);
  });
  api.put('/approval_payment', async c => {
    const id_portal = managed(c);
    const { process_number, status_approval, commentary } = await c.req.json<
      Approval & { status_approval: number; commentary: string }
    >();
    const found = payment.approvals.find(row => row.process_number === process_number && row.id_portal === id_portal);
    if (!found) throw refusal(404, 'Pagamento não encontrado.');
    if (!found.canApprove) throw refusal(403, 'Este pagamento depende da decisão do conselho.');
    // A decision can be changed only until the day of the payment. Pending payments pass whatever
    // their date, so a late one can still be decided.
    if (found.status !== 'pending' && found.date_payment < day(0))
      throw refusal(422, 'Este pagamento já foi efetuado.');
    // Refuses whatever wouldn't move the payment between pending and decided. Pending with 0
    // compares true to true and approved with 2 false to false, so both fail; approved with 0
    // passes. To turn an approval into a rejection, it must first be withdrawn.
    if ((found.status === 'pending') === (status_approval === 0)) throw refusal(422, 'Este pagamento já foi decidido.');
    found.status = (['pending', 'approved', 'rejected'] as const)[status_approval]!;
    const { name } = users.find(({ id_user }) => id_user === memberOf(c).id_user)!;
    const approved = [null, true, false][status_approval]!;
    const entry = { approved, commentary, user: { name }, created_at: new Date().toISOString() };
    // Puts the new entry in front, as in the seeded histories, and starts a history for payments
    // that have none.
    found.history = [entry, ...(found.history ?? [])];
    return c.json([{ occurrence: outcomes[status_approval] }]);
  });
  api.get('/approval_payment/file', c => {
    const id_portal = managed(c);
    const [id_document, id_catalog] = [Number(c.req.query('id_document')), Number(c.req.query('id_catalog'))];
    // Searches only the documents of the caller's portal, and both ids must match. Payments
    // without documents count as having an empty list.
    const found = payment.approvals
      .filter(row => row.id_portal === id_portal)
      .flatMap(({ documents = [] }) => documents)
      .find(document => document.id_document === id_document && document.id_catalog === id_catalog);
    if (!found) throw refusal(404, 'Documento não encontrado.');
    return c.json(paper(found.title));
  });

  api.get('/paybox', c => {
    const id_portal = managed(c);
    const rows = payment.paybox.filter(row => row.id_portal === id_portal);
    // Adds the number of files to a copy of each row, so the count is worked out anew for every
    // answer and never stored.
    return paged(
      c,
      rows.map(row => ({ ...row, amount_files: row.files.length })),
    );
  });
  api.post('/paybox', async c => {
    const id_portal = managed(c);
    const { id_supplier, value, due_date, file } = await c.req.json<
      Pick<Paybox, 'id_supplier' | 'value' | 'due_date'> & { file?: string[] }
    >();
    const supplier = payment.suppliers.find(row => row.id_supplier === id_supplier);
    if (!supplier) throw refusal(422, 'Informe o fornecedor.');
    // Wants digits, a point and exactly two decimals: "12.50" passes, while "12,50", "12.5" and
    // "0.00" are refused.
    if (!/^\d+\.\d\d$/.test(value) || Number(value) === 0) throw refusal(422, 'Informe o valor.');
    if (!/^\d{4}-\d\d-\d\d$/.test(due_date)) throw refusal(422, 'Informe a data de vencimento.');
    // The client names files it has uploaded by their uuid. Unknown ones are dropped silently; the
    // request is refused only when none is left or no list was sent.
    const attached = files.filter(({ uuid }) => file?.includes(uuid));
    if (!attached.length) throw refusal(422, 'Anexe o documento.');
    // The date arrives year first and is stored day first, like the seeded bills. Status 0 is also
    // what the three newest of those have.
    const record: Paybox = {
      id_portal,
      id_supplier,
      supplier_name: supplier.name,
      value,
      due_date: dayFirst(due_date),
      status: 0,
      files: attached.map(({ uuid, url, type, original_name }) => ({ uuid, url, type, original_name })),
    };
    // New bills go to the front, where the list shows them first.
    payment.paybox.unshift(record);
    return c.json(record, 201);
  });

  api.get('/supplier', c => {
    // Called only for its refusal; the portal it returns plays no part, since the suppliers are
    // shared.
    managed(c);
    return paged(c, payment.suppliers, ({ name }) => name);
  });
  // Comes without a portal: the condominiums of a management share their suppliers.
  api.post('/supplier', async c => {
    // With no portal to check against, being a manager in any one of them is enough.
    const manages = platform.data.members.some(
      ({ id_user, role }) => id_user === c.var.user?.id_user && role === 'manager',
    );
    if (!manages) throw refusal(403, 'Os fornecedores são da administração.');
    const { name, cnpj } = await c.req.json<Omit<Supplier, 'id_supplier'>>();
    if (!name.trim() || !cnpj.trim()) throw refusal(422, 'Informe o nome e o CNPJ.');
    // Takes the highest number plus one, 548 for the first addition. The list's order can't be
    // used for this because new suppliers go to the front. The list must not be empty, or Math.max
    // would give -Infinity; it starts with 48 and nothing here removes one.
    const id_supplier = Math.max(...payment.suppliers.map(row => row.id_supplier)) + 1;
    const supplier = { id_supplier, name, cnpj };
    payment.suppliers.unshift(supplier);
    return c.json(supplier, 201);
  });
}

// The condominium's employees, as the personnel system that the portal has installed knows them.
import jpeg from 'jpeg-js';
import { refusal } from './api.ts';
import { paper } from './files.ts';
import type { Platform } from './platform.ts';
import type { RelayAnswer } from './relay.ts';
import { accounts } from './users.ts';

/**
 * The empty string marks what isn't on record: photo, admission_date and title can each be empty.
 * Only an employee with an id_user can be matched to a signed-in member.
 */
interface Employee {
  id_employee: number;
  /** The employee's own account in the app. */
  id_user?: number;
  name: string;
  photo: string;
  admission_date: string;
  job: string;
  title: string;
}

/**
 * Order matters: the first entry is tied to the gatekeeper's account, and ids count up from 701.
 * An entry without a hair colour gets no photo.
 */
const staff: [name: string, admission_date: string, job: string, title: string, hair?: string][] = [
  ['João Batista Lima', '2014-03-03', 'Porteiro', 'Portaria social', '2b211c'],
  ['Maria Aparecida Santos', '2009-08-17', 'Auxiliar de limpeza', 'Áreas comuns da Torre Ipê', '4a3324'],
  ['José Carlos Pereira', '1998-01-05', 'Zelador', 'Zelador e responsável pela manutenção da piscina', '9b9b9b'],
  ['Edvaldo Ribeiro', '2021-11-22', 'Porteiro', 'Portaria de serviço, turno da noite'],
  ['Rosângela Cunha', '2023-02-13', 'Auxiliar de limpeza', 'Garagens', '1d1a19'],
  ['Wellington Moura', '', 'Jardineiro', ''],
];

export const data = (): Employee[] =>
  staff.map(([name, admission_date, job, title, hair], i) => ({
    id_employee: 701 + i,
    id_user: i ? undefined : accounts.gatekeeper,
    name,
    photo: hair ? drawPhoto(hair) : '',
    admission_date,
    job,
    title,
  }));

/** A passport photo: a JPEG in Base64. */
function drawPhoto(hair: string) {
  const size = 96;
  // Gives the colour of one pixel as six hex digits. The first match wins, so the order layers the
  // picture: face, then hair, then shoulders, then background. The face starts below y = 34, which
  // leaves the hair visible above it.
  const paint = (x: number, y: number) => {
    // Tests for a point inside an ellipse centred across the picture; top is the height of its
    // centre, and width and height are its half axes.
    const within = (top: number, width: number, height: number) =>
      ((x - size / 2) / width) ** 2 + ((y - top) / height) ** 2 < 1;
    if (y > 34 && within(46, 19, 23)) return 'c68a5c';
    if (within(40, 23, 24)) return hair;
    return within(102, 42, 32) ? '35607f' : 'dfe6ec';
  };
  // Goes row by row, as the encoder reads them: index 100 is x = 4, y = 1.
  const pixels = Array.from({ length: size * size }, (_, i) => paint(i % size, Math.floor(i / size)));
  // The encoder wants four bytes a pixel. Joining with ff puts an opaque alpha byte after every
  // colour but the last, which gets its own at the end.
  const picture = { data: Buffer.from(`${pixels.join('ff')}ff`, 'hex'), width: size, height: size };
  return jpeg.encode(picture, 80).data.toString('base64');
}

interface Query {
  type: string;
  year?: number;
  month?: number;
  id_employee?: number | string;
  type_payroll?: string;
}

const papers: Record<string, string> = {
  payroll_analytic: 'Folha analítica',
  vacation: 'Escala de férias',
  payment_projection: 'Projeção do 13º salário',
  payment_receipt: 'Recibo de pagamento',
};

/**
 * Months count from 1 and may run over: day(2025, 13, 5) is 2026-01-05, which December's following
 * payment relies on.
 */
const day = (year: number, month: number, date: number) =>
  new Date(Date.UTC(year, month - 1, date)).toISOString().slice(0, 10);

/** What an employee gets for a month: a part of the salary in it, the rest in the next, half a salary more in November. */
function paymentsOf({ admission_date }: Employee, { year = 0, month = 0 }: Query) {
  const today = new Date().toISOString().slice(0, 10);
  return [
    { description: 'Adiantamento salarial', date_payment: day(year, month, 20) },
    ...(month === 11 ? [{ description: '13º salário - 1ª parcela', date_payment: day(year, month, 30) }] : []),
    { description: 'Folha do mês', date_payment: day(year, month + 1, 5) },
  ]
    .filter(({ date_payment }) => date_payment > admission_date)
    .map(payment => ({ ...payment, confirmed: payment.date_payment <= today }));
}

/**
 * Adds no HTTP routes: it puts two answers into data.relay under the names of the reports, so the
 * relay's data must exist by then.
 */
export function routes(_: unknown, { data }: Platform) {
  /** Who is asked about. Employees are told of their own payments only, and that in one report. */
  const answer =
    (make: (query: Query, employee?: Employee) => unknown): RelayAnswer =>
    (request, { member }) => {
      const query = request.query_params as unknown as Query;
      // Without an id_employee this finds nobody, which a manager's report may allow.
      const asked = data.personnelDepartment.find(({ id_employee }) => id_employee === Number(query.id_employee));
      if (member?.role === 'manager') return make(query, asked);
      const own = data.personnelDepartment.find(({ id_user }) => id_user === member?.id_user);
      // An employee may leave the id out and gets their own receipt; naming a colleague is
      // refused.
      if (!own || query.type !== 'payment_receipt' || (asked && asked !== own))
        throw refusal(403, 'Você não tem acesso a este relatório.');
      return make(query, own);
    };
  /** Nothing is known yet of the months to come. */
  const isAhead = ({ year = 0, month = 0 }: Query) => day(year, month, 1) > new Date().toISOString();

  // The list of employees needs no one in particular, so it comes before the check for an
  // employee. Since only payment_receipt gets past answer for other members, both reports here are
  // for managers.
  data.relay['Ledrano\\PersonnelDepartment\\Report\\JSON'] = answer((query, employee) => {
    if (query.type === 'employees') return data.personnelDepartment;
    if (query.type !== 'payment_list' || !employee) throw refusal(422, 'Informe o funcionário.');
    // The first of the month is compared with the present moment as text. The shorter text sorts
    // first, so the current month isn't ahead even on its first day.
    return isAhead(query) ? null : paymentsOf(employee, query);
  });
  data.relay['Ledrano\\PersonnelDepartment\\Report\\PDF'] = answer((query, employee) => {
    const title = papers[query.type];
    if (!title) throw refusal(422, 'Relatório desconhecido.');
    if (isAhead(query)) return null;
    const period = `${String(query.month).padStart(2, '0')}-${query.year}`;
    // A report on nobody in particular leaves the name out: "Folha analítica - 03-2025".
    return { link: paper([title, employee?.name, period].filter(Boolean).join(' - ')).url };
  });
}

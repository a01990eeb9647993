// What the employees of a condominium look up about their own work: payslips, and when they were away.
import { day, dayFirst, memberOf, refusal, signedIn, type Api, type Call } from './api.ts';
import { paper } from './files.ts';
import type { Platform } from './platform.ts';
import { accounts } from './users.ts';

/** "202703" for the month that lies so many months back. */
const month = (back: number) => {
  const today = new Date();
  return new Date(Date.UTC(today.getFullYear(), today.getMonth() - back)).toISOString().slice(0, 7).replace('-', '');
};

export const data = () => ({
  // The payslip of four months ago has been lost.
  payslips: [1, 2, 3, 5, 6, 7, 8, 9, 10, 11, 12].map(back => ({
    id_user: accounts.gatekeeper,
    reference: month(back),
  })),
  leaves: [
    { type: 'Férias', begin: dayFirst(day(-24)), end: null },
    { type: 'Licença-paternidade', begin: '03/03/2025', end: '07/03/2025' },
    { type: 'Afastamento por acidente de trabalho com mais de 15 dias', begin: '10/06/2023', end: '28/07/2023' },
  ].map(leave => ({ id_user: accounts.gatekeeper, ...leave })),
});

export function routes(api: Api, { data }: Platform) {
  /** The employee that the query names: everybody sees what is their own. */
  const employeeOf = (c: Call) => {
    const { id_user } = signedIn(c);
    if (memberOf(c).role !== 'employee' || Number(c.req.query('id_user')) !== id_user)
      throw refusal(403, 'Você não tem acesso à folha de pagamento.');
    return id_user;
  };

  api.get('/payroll/payslip', c => {
    const id_user = employeeOf(c);
    const { reference = '' } = c.req.query();
    if (!/^\d{6}$/.test(reference)) throw refusal(422, 'Informe o mês do holerite.');
    const payslip = data.payroll.payslips.find(found => found.id_user === id_user && found.reference === reference);
    return payslip ? c.json({ url: paper(`Holerite ${reference}`).url }) : c.body(null, 204);
  });
  api.get('/payroll/leave_of_absence', c => {
    const id_user = employeeOf(c);
    const leaves = data.payroll.leaves.filter(leave => leave.id_user === id_user);
    return c.json(leaves.map(({ type, begin, end }) => ({ type, begin, end })));
  });
}

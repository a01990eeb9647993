// Lettings: the properties that users let or rent, the tenants' billings and the owners' monthly extracts.
import { paged, refusal, signedIn, type Api, type Call } from './api.ts';
import { paper } from './files.ts';
import type { Platform } from './platform.ts';
import { accounts } from './users.ts';

/** The month that lies so many months back. */
function month(back: number) {
  // Counts from the first day of the month, so a start on the 31st cannot slip into a neighbouring
  // month. Date.UTC carries over the turn of the year: two back from January is November of the
  // year before. A negative number looks ahead, which `billing` uses for the next month.
  const today = new Date();
  const [year, month] = new Date(Date.UTC(today.getFullYear(), today.getMonth() - back)).toISOString().split('-');
  return { year: Number(year), month: Number(month), text: `${year}-${month}` };
}

/** A month's rent can be paid at a bank until the end of the next month. */
function billing(id_re_user: number, rent: number, back: number) {
  // The serie is the year followed by the month in two digits, so March 2024 gives 202403. That
  // makes it unique among the billings of one property, which the route for the file relies on.
  const { year, month: reference_month, text } = month(back);
  return {
    id_re_user,
    real_estate_billing_serie: year * 100 + reference_month,
    reference_month,
    reference_year: year,
    duedate: `${text}-10T00:00:00-03:00`,
    limit_payment_date: `${month(back - 1).text}-28T23:59:59-03:00`,
    value: rent.toFixed(2),
  };
}

function extract(id_user: number, back: number) {
  const { month: ref_month, year: ref_year } = month(back);
  // The last amount is written out, not summed: 3200 - 256 + 4850 - 388 = 7406. Whoever changes a
  // rent has to adjust its 8% fee and this total as well.
  const lines: [string, string, number][] = [
    ['Rua Domingos de Morais, 1280, apto 92', 'Aluguel recebido', 3200],
    ['Rua Domingos de Morais, 1280, apto 92', 'Taxa de administração (8%)', -256],
    ['Rua Joaquim Távora, 415, loja 2', 'Aluguel recebido', 4850],
    ['Rua Joaquim Távora, 415, loja 2', 'Taxa de administração (8%)', -388],
    ['', 'Repasse em sua conta', 7406],
  ];
  const rows = lines.map(([place, what, value]) => {
    const amount = value.toLocaleString('pt-BR', { minimumFractionDigits: 2 });
    return `<tr><td>${place}</td><td>${what}</td><td align="right">${amount}</td></tr>`;
  });
  const html = `<h2>Extrato do proprietário</h2><p>Período: ${ref_month}/${ref_year}</p>
    <table width="100%" border="1" cellspacing="0">
      <tr><th align="left">Imóvel</th><th align="left">Lançamento</th><th align="right">Valor (R$)</th></tr>
      ${rows.join('')}
    </table>`;
  // The bytes are Latin-1, so a reader must decode them as such after the base64. Text outside
  // that character set would be garbled here.
  return { id_user, ref_month, ref_year, content: Buffer.from(html, 'latin1').toString('base64') };
}

/**
 * Billings hang on property 3, the one this user rents as a tenant, and begin with the current
 * month. Extracts hang on the user and begin with the last month, as `back + 1` skips the running
 * one.
 */
export const data = () => ({
  properties: [
    {
      id_re_user: 1,
      id_user: accounts.owner,
      profile: 'renter',
      property: {
        address: 'Rua Domingos de Morais, 1280, apto 92',
        neighborhood: 'Vila Mariana',
        city: 'São Paulo',
        state: 'SP',
      },
    },
    {
      id_re_user: 2,
      id_user: accounts.owner,
      profile: 'renter',
      property: {
        address: 'Rua Joaquim Távora, 415, loja 2',
        neighborhood: 'Vila Mariana',
        city: 'São Paulo',
        state: 'SP',
      },
    },
    {
      id_re_user: 3,
      id_user: accounts.owner,
      profile: 'tenant',
      property: { address: 'Avenida da Praia, 77, casa 4', neighborhood: 'Enseada', city: 'Guarujá', state: 'SP' },
    },
  ],
  billings: Array.from({ length: 24 }, (_, back) => billing(3, 2150.5, back)),
  extracts: Array.from({ length: 18 }, (_, back) => extract(accounts.owner, back + 1)),
});

export function routes(api: Api, { data: { realEstateUser } }: Platform) {
  // Here the id in the path is the user's and must be that of the signed-in user. One that is not
  // a number becomes NaN and is refused too.
  const own = <T extends { id_user: number }>(c: Call, rows: T[]) => {
    const { id_user } = signedIn(c);
    if (Number(c.req.param('id')) !== id_user) throw refusal(403, 'Estes imóveis são de outra pessoa.');
    return rows.filter(row => row.id_user === id_user);
  };
  // Here the id in the path is a property's, unlike in `own`. A property of somebody else gets the
  // same 404 as one that does not exist.
  const billings = (c: Call) => {
    const id = Number(c.req.param('id'));
    const { id_user } = signedIn(c);
    if (!realEstateUser.properties.some(property => property.id_re_user === id && property.id_user === id_user))
      throw refusal(404, 'Imóvel não encontrado.');
    return realEstateUser.billings.filter(({ id_re_user }) => id_re_user === id);
  };

  api.get('/real_estate/property/:id', c => paged(c, own(c, realEstateUser.properties)));
  api.get('/real_estate/extract/:id', c => paged(c, own(c, realEstateUser.extracts)));
  api.get('/real_estate/billings/:id', c => paged(c, billings(c)));
  api.get('/real_estate/billing/:id/:serie/file', c => {
    const serie = Number(c.req.param('serie'));
    // Searching the result of `billings` keeps its check of ownership in front, so a serie is only
    // looked up within a property of the user.
    const found = billings(c).find(({ real_estate_billing_serie }) => real_estate_billing_serie === serie);
    if (!found) throw refusal(404, 'Boleto não encontrado.');
    return c.json(paper(`Boleto ${found.reference_month}-${found.reference_year}`));
  });
}

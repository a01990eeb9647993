/*
 * Takes the portal's page about its people and services through a refusal, a retry whose list
 * holds a null entry, and a search that narrows the sections.
 */
import { expect, test } from './fixtures.ts';

test('the portal tells who runs it', async ({ page, open, platform }) => {
  platform.fail('GET portal/:id/about', { status: 500, body: { code: 500, description: 'Estamos em manutenção.' } });
  await open('resident', 'about');
  await expect(page.getByText('Estamos em manutenção.')).toBeVisible();
  await expect(page.getByText('nenhuma informação cadastrada')).toHaveCount(0);
  // The platform's lists may have empty entries.
  const users = platform.data.about[1]!;
  // A second fail on the same route takes the place of the first, so no mend is needed; status 200
  // turns it into an ordinary answer with this body.
  platform.fail('GET portal/:id/about', {
    status: 200,
    body: { users: { ...users, employees: [null, ...users.employees] } },
  });
  await page.getByRole('button', { name: 'Tentar novamente' }).click();

  const headings = page.getByRole('heading', { level: 2 });
  await expect(headings).toHaveText(['Corpo diretivo', 'Serviços integrados', 'Colaboradores']);
  await expect(page.getByText(/^Síndico, eleito até março de \d{4}$/)).toBeVisible();
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill('elevador');
  await expect(headings).toHaveText(['Serviços integrados']);
});

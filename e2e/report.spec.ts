/*
 * Tests the page of reports: opening one, falling back on the last known list without a
 * connection, and meeting an entry whose page this app lacks.
 */
import { expect, opened, test } from './fixtures.ts';

test('reports are chosen and opened, and the choice outlives the connection', async ({ page, open, platform }) => {
  const reports = 'GET portal/:id/reports';
  const problem = page.getByText('Ocorreu um erro ao se comunicar com o servidor.');
  platform.fail(reports, { status: 0 });
  await open('manager', 'report');
  await expect(problem).toBeVisible();
  // A lost connection must not be taken for a lack of permission, though both leave the page
  // without reports.
  await expect(page.getByText('Você não possui acesso aos relatórios.')).toHaveCount(0);
  platform.mend(reports);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await page.getByRole('button', { name: 'Moradores' }).click();
  const document = await opened(page, () => page.getByText('Veículos e vagas').click());
  expect(document).toContain('Veículos e vagas.pdf');

  platform.fail(reports, { status: 0 });
  // Going by way of a blank page forces a full load. A change of the hash alone would keep the
  // running app and its list in memory, and prove nothing about what was stored.
  await page.goto('about:blank');
  await page.goto('/#/report');
  await expect(page.getByText('Não foi possível carregar os dados mais recentes.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Moradores' })).toBeVisible();
});

test('a page that only a newer app has leaves the screen as it is', async ({ page, open, platform }) => {
  // The entry is added before the page loads its list. Its page is unknown to the app, so the
  // click must bring a message and leave the list standing.
  platform.data.report.push({ title: 'Tarefas', icon: 'list', color: '', page: 'task-board' });
  await open('manager', 'report');
  await page.getByRole('button', { name: 'Tarefas' }).click();
  await expect(page.getByText('Esta página ainda não está disponível.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Tarefas' })).toBeVisible();
});

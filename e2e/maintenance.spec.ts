import dayjs from 'dayjs';
import { expect, opened, test } from './fixtures.ts';

test('a resident sees what is due, and opens its files', async ({ page, open }) => {
  await open('resident', 'maintenance');
  const row = (name: string) => page.locator('q-list-row', { hasText: name });
  for (const [name, next, colour] of [
    ['Elevadores', -12, 'danger'],
    ['Extintores', -1, 'warning'],
    ['Bombas da piscina', 6, 'warning'],
    ['Portões da garagem', 7, 'success'],
    ['Fachada', null, 'success'],
  ] as const) {
    const date = next === null ? 'Sem previsão' : dayjs().add(next, 'day').format('DD/MM/YYYY');
    await expect(row(name)).toContainText(date);
    await expect(row(name).locator('ion-icon').first()).toHaveClass(new RegExp(colour));
  }
  await expect(row('Fachada').getByRole('button', { name: 'Arquivos' })).toHaveCount(0);
  await row('Extintores').getByRole('button', { name: 'Arquivos' }).click();
  await expect(page.getByRole('button', { name: 'Foto 2 de 2' })).toBeVisible();
  await page.getByRole('button', { name: 'Fechar' }).click();
  const plan = await opened(page, () => row('Gerador').getByRole('button', { name: 'Arquivos' }).click());
  expect(plan).toContain('Plano de carga.pdf');
});

test('the history of a plan comes once there is a connection', async ({ page, open, platform }) => {
  Object.assign(platform.data.maintenance[0]!.historic.at(-1)!, { value: null });
  platform.fail('GET maintenance/:id', { status: 0 });
  await open('resident', 'maintenance');
  await page.getByText('Elevadores').click();
  await expect(page.getByText('Revisão mensal das quatro cabines')).toBeVisible();
  await expect(page.getByText('Histórico')).toBeHidden();
  platform.mend('GET maintenance/:id');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText('R$ 1.850,00 Fornecedor: Sobe e Desce Elevadores')).toBeVisible();
  await expect(page.getByText('R$ 0,00')).toHaveCount(0);
  await page.getByText('Laudo dos cabos.pdf').click();
  await opened(page, () => page.getByRole('button', { name: 'Abrir', exact: true }).click());
  await page.getByText('Cabos novos.jpg').click();
  await expect(page.locator('image-gallery-page')).toBeVisible();
});

test('a plan of which only the id is known, and without a history', async ({ page, open, platform }) => {
  Object.assign(platform.data.maintenance[4]!, { historic: null });
  await open('resident', 'maintenance-view', { maintenance: { id_maintenance: 904 } });
  await expect(page.getByRole('heading', { name: 'Portões da garagem' })).toBeVisible();
  await expect(page.getByText('Não existem arquivos anexados')).toBeVisible();
  await expect(page.getByText('Essa manutenção ainda não tem histórico')).toHaveCount(0);
});

import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

async function search(page: Page, text: string) {
  const field = page.getByRole('searchbox');
  if (!(await field.isVisible())) await page.getByRole('button', { name: 'Pesquisar' }).click();
  await field.fill(text);
}

test('the administration is addressed as a whole, but for those whom the user takes out', async ({
  page,
  open,
  platform,
}) => {
  const row = (name: string) => page.getByRole('checkbox', { name });
  // Nobody can write to people of whom the platform knows the name only.
  const { employees } = platform.data.about[1]!;
  employees.push({ ...employees[0]!, id_user: 0, name: 'Seu Osvaldo' });
  const picker = await open('resident', 'message-administration', {
    to: {},
    allAdministration: platform.data.about[1],
    can_send_to: { groups: [1, 2], providers: [14] },
  });
  await row('Sobe & Desce').click();
  await expect(row('Paulo')).toBeVisible();
  for (const name of ['Carlos', 'Colaboradores', 'Administradora', 'Osvaldo']) await expect(row(name)).toBeHidden();
  await row('Corpo diretivo').click();
  await expect(row('Paulo')).toBeHidden();

  await search(page, 'REGÍNA');
  await row('Regina').click();
  await expect(row('Corpo diretivo')).not.toBeChecked();
  await search(page, '');
  await expect(row('Antônio')).toBeChecked();
  await expect(row('Regina')).not.toBeChecked();
  // Together with those whom a search has found nobody else is chosen.
  await row('Paulo').click();
  await search(page, 'regina');
  await expect(row('Paulo')).toBeHidden();
  await row('Corpo diretivo').click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  expect(await picker.result()).toMatchObject({
    manager: false,
    users: [16, 19],
    groups: [],
    providers: [14],
    selecteds: {
      users: [{ name: 'Antônio Carvalho' }, { name: 'Regina Cavalcanti' }],
      groups: [],
      providers: [{ name: 'Sobe & Desce Elevadores' }],
    },
  });
});

test('residents are chosen by name or with their whole division', async ({ page, open, platform }) => {
  platform.fail('GET portal/1/division', { status: 0 });
  const picker = await open('resident', 'message-residents', { portal: { id_portal: 1 } });
  const retry = page.getByRole('button', { name: 'Tentar novamente' });
  await expect(retry).toBeVisible();
  platform.mend('GET portal/1/division');
  await retry.click();

  const tower = page.getByRole('checkbox', { name: 'Torre Ipê' });
  const ana = page.getByRole('checkbox', { name: 'Ana Beatriz' });
  await page.locator('message-division', { has: tower }).getByRole('button', { name: 'Moradores' }).click();
  await ana.click();
  await expect(page.getByRole('checkbox', { name: 'Tanaka' })).toBeHidden();
  await search(page, 'tanaka');
  await page.getByRole('checkbox', { name: 'Tanaka' }).click();
  await search(page, '');
  await expect(ana).toBeChecked();
  await tower.click();
  await expect(ana).toBeHidden();
  await page.locator('ion-modal').getByRole('button', { name: 'Fechar' }).click();
  expect(await picker.result()).toMatchObject({
    portal_groups: [11],
    users: [22],
    selecteds: { portal_groups: ['Torre Ipê'], users: [{ name: 'Eduardo Tanaka' }] },
  });
});

test('the residents of a chosen division are ticked, and can be taken out of it', async ({ page, open }) => {
  // They may come in pages, though the app asks for all of them.
  await page.route(/users\/active.*all=true/, async route => {
    const url = route.request().url();
    const all = (await (await route.fetch({ url: url.replace(/&page=\d/, '') })).json()) as object[];
    const json = url.includes('page=2') ? all.slice(3) : all.slice(0, 3);
    await route.fulfill({ json, headers: { 'pagination-total-pages': '2' } });
  });
  const to = { users: [], portal_groups: [11], selecteds: { users: [], portal_groups: ['Torre Ipê'] } };
  const picker = await open('resident', 'message-residents', { portal: { id_portal: 1 }, to });
  const tower = page.getByRole('checkbox', { name: 'Torre Ipê' });
  const ana = page.getByRole('checkbox', { name: 'Ana Beatriz' });
  await page.locator('message-division', { has: tower }).getByRole('button', { name: 'Moradores' }).click();
  await expect(ana).toBeChecked();
  await ana.click();
  await expect(tower).not.toBeChecked();
  await expect(ana).not.toBeChecked();
  await expect(
    page.locator('message-division', { has: tower }).getByRole('checkbox', { checked: true }),
  ).not.toHaveCount(0);
  // The phone's back button keeps the choice as the page's own does.
  await page.goBack();
  const { users, portal_groups } = (await picker.result()) as { users: number[]; portal_groups: number[] };
  expect(portal_groups).toEqual([]);
  expect(users.length).toBeGreaterThan(5);
  expect(users).not.toContain(1);
});

test('a report gets the ids of the responsible residents', async ({ page, open }) => {
  const picker = await open('manager', 'message-residents', {
    to: { users: ['1', 7], selecteds: { users: [] } },
    portal: { id_portal: 1 },
    without_division: true,
    only_from_responsible: true,
  });
  await page.getByRole('checkbox', { name: 'Ana Beatriz' }).click();
  await search(page, 'paulo');
  await page.getByRole('checkbox', { name: 'Paulo' }).click();
  await page.locator('ion-modal').getByRole('button', { name: 'Fechar' }).click();
  expect(await picker.result()).toMatchObject({ users: [7, 8] });
});

test('a recommendation names its topics in full, and a request its one category', async ({ page, open }) => {
  const topics = await open('resident', 'message-recommendations', {
    indication_type_categories: [
      { id: 1, text: 'Saúde', children: [{ id: 11, text: 'Plano de saude' }] },
      { id: 2, text: 'Casa', children: [12, 13].map(id => ({ id, text: `Pintor ${id}` })) },
    ],
    selected_indication_type_categories: [{ id: 13, text: 'Casa - Pintor 13' }],
  });
  for (const name of ['Pintor 12', 'Plano', 'Pintor 13']) await page.getByRole('checkbox', { name }).click();
  await page.getByRole('switch', { name: 'Quero compartilhar' }).click();
  await page.locator('ion-modal').getByRole('button', { name: 'Fechar' }).click();
  expect(await topics.result()).toEqual({
    selected_indication_type_categories: [
      { id: 12, text: 'Casa - Pintor 12' },
      { id: 11, text: 'Plano de saude' },
    ],
    share_indication: false,
  });

  const [move, noise] = ['Mudança', 'Barulho'].map((title, i) => ({ id_portal_provider_portal_box: i, title }));
  const params = {
    provider_categories: [
      { id_provider: 1, ordened: [{ title: 'Vida no condomínio', children: [move] }, noise] },
      { id_provider: 4, ordened: [{ ...noise, title: 'Elevador' }] },
    ],
    id_provider_selected: 1,
    selected_provider_category: noise,
  };
  for (const [button, chosen] of [
    ['Fechar', noise],
    ['Mudança', move],
  ] as const) {
    const picker = await open('resident', 'message-provider-category', params);
    await expect(page.getByText('Elevador')).toBeHidden();
    await page.locator('ion-modal').getByRole('button', { name: button }).click();
    expect(await picker.result()).toEqual({ selected_provider_category: chosen });
  }
});

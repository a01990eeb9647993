import type { Page } from '@playwright/test';
import dayjs from 'dayjs';
import type { Platform } from '../platform/platform.ts';
import type { InputRequest } from '../platform/relay.ts';
import { answer, choose, expect, opened, test } from './fixtures.ts';

const relay = 'POST application/input-request/execute/:uuid';
const send = (page: Page) => page.getByRole('button', { name: 'Enviar' }).click();
const sendForFile = (page: Page) => opened(page, () => send(page));
const lastQuery = (platform: Platform) => (platform.sent(relay).at(-1)!.body as InputRequest).query_params;

const now = dayjs();
const last = now.subtract(1, 'month');
const thisMonth = { year: now.year(), month: now.month() + 1 };
const lastMonth = { year: last.year(), month: last.month() + 1 };

test('a manager has reports made from the menu', async ({ page, open, platform }) => {
  await open('manager', 'personnel-department');
  const make = async (title: string, fill: () => Promise<unknown>, query: object) => {
    await page.getByText(title).click();
    await fill();
    expect(await sendForFile(page)).toContain(`${title} - `);
    expect(lastQuery(platform)).toEqual({ id_portal: 1, ...query });
    expect(platform.sent(relay).at(-1)!.headers['accept']).toBe('application/pdf');
    await page.getByRole('button', { name: 'Fechar' }).click();
  };
  const change = async () => {
    for (let i = 0; i < 2; i++) await page.getByText('Incluir autônomos').click();
    await page.getByText('Quebrar por departamento').click();
    await choose(page, 'Ordem', 'Departamento/Seção');
  };
  await make('Folha analítica', change, {
    ...lastMonth,
    type: 'payroll_analytic',
    order: 'department_session',
    type_payroll: 'month',
    summary_accessories: 0,
    autonomous: false,
    break_department: true,
  });
  await make('Escala de férias', () => expect(page.getByText(`30/12/${now.year()}`)).toBeVisible(), {
    ...thisMonth,
    type: 'vacation',
    date: expect.stringMatching(`^${now.year()}-12-30T04:.*Z$`) as unknown,
    date_limit: 'last',
    order: 'employee',
    away: 0,
    allowance: 0,
    break_department: 0,
  });
  const slide = async () => {
    for (let i = 0; i < 3; i++) await page.getByRole('slider').first().press('ArrowRight');
    await expect(page.getByText('Percentual de reajuste (3%)')).toBeVisible();
  };
  await make('Projeção do 13º salário', slide, {
    ...thisMonth,
    type: 'payment_projection',
    average: 0,
    readjust: 3,
    anticipation: 0,
  });
});

test('an employee gets the own receipt, once its kind is chosen', async ({ page, open, platform }) => {
  await open('gatekeeper', 'personnel-department');
  await expect(page.getByText('Folha analítica')).toBeHidden();
  await page.getByText('Recibo de pagamento').click();
  await send(page);
  await expect(page.getByText('Campo obrigatório.').filter({ visible: true })).toHaveCount(1);
  await expect(page.getByRole('button', { name: 'Tipo da folha' })).toHaveAccessibleDescription('Campo obrigatório.');
  expect(platform.sent(relay)).toHaveLength(0);
  await choose(page, 'Tipo da folha', 'Adiantamento salarial');
  expect(await sendForFile(page)).toContain('João Batista Lima');
  expect(lastQuery(platform)).toEqual({
    ...lastMonth,
    id_portal: 1,
    type: 'payment_receipt',
    type_payroll: 'salary_advance',
    id_employee: '',
    date_payment: '',
  });
  await choose(page, 'Ano', `${now.year() + 1}`);
  await choose(page, 'Mês', 'Dezembro');
  await send(page);
  await answer(page, 'Nenhum registro encontrado', 'Fechar');
});

test('a report that takes long opens at another tap, and never over another page', async ({ page, open, platform }) => {
  await open('manager', 'personnel-department-report', { report: 'vacation' });
  for (const refuse of [
    // Safari does not say beforehand that it will open nothing.
    () => {
      const { open } = window;
      window.open = () => {
        window.open = open;
        return null;
      };
    },
    // Some seconds later the browser has forgotten the tap, and would open nothing.
    () => Object.defineProperty(navigator, 'userActivation', { value: { isActive: false } }),
  ]) {
    const release = platform.hold(relay);
    await send(page);
    await expect(page.getByText('Aguarde')).toBeVisible();
    await page.evaluate(refuse);
    release();
    expect(await opened(page, () => answer(page, 'Pronto para abrir', 'Abrir'))).toContain('Escala de férias');
  }

  const release = platform.hold(relay);
  await send(page);
  await expect(page.getByText('Aguarde')).toBeVisible();
  // As a tapped notification does.
  await page.evaluate("navigation.setRoot('faq')");
  await expect(page.locator('personnel-department-report-page')).toHaveCount(0);
  const asked = page.waitForSelector('ion-alert', { timeout: 2000 }).catch(() => undefined);
  release();
  expect(await asked).toBeUndefined();
});

test('a manager reads what an employee was paid', async ({ page, open, platform }) => {
  await open('manager', 'personnel-department-employees');
  await expect(page.getByText('Admissão: 22/11/2021')).toBeVisible();
  // What is not known of somebody is left out.
  await expect(page.getByText('Cargo: Jardineiro', { exact: true })).toBeVisible();
  await page.getByText('Edvaldo Ribeiro').click();
  await page.getByRole('button', { name: 'Listagem de pagamento' }).click();
  await send(page);
  await expect(page.getByText('Adiantamento salarial')).toBeVisible();
  await expect(page.getByText(`Data de pagamento: ${last.format('20/MM/YYYY')}`)).toBeVisible();
  expect(lastQuery(platform)).toEqual({ ...lastMonth, id_portal: 1, type: 'payment_list', id_employee: 704 });

  await choose(page, 'Ano', '2020');
  const release = platform.hold(relay);
  await send(page);
  await expect(page.getByText('Adiantamento salarial')).toBeHidden();
  release();
  await expect(page.getByText('Nenhum pagamento encontrado')).toBeVisible();
  await choose(page, 'Ano', `${now.year() + 1}`);
  await choose(page, 'Mês', 'Dezembro');
  await send(page);
  await answer(page, 'Nenhum registro encontrado');
  await expect(page.getByText('Nenhum pagamento encontrado')).toBeHidden();
});

test('a missing system is told from one that could not be looked up', async ({ page, open, platform }) => {
  const missing = 'O seu portal não possui uma aplicação vinculada a esse módulo.';
  const failed = 'A configuração está fora do ar.';
  await open('manager', 'personnel-department', undefined, 2);
  await page.getByText('Quadro de funcionários').click();
  await expect(page.getByText(missing)).toBeVisible();
  platform.fail('POST config', { status: 500, body: { code: 500, description: failed } });
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText(failed)).toBeVisible();
  await expect(page.getByText(missing)).toBeHidden();
  await page.getByRole('button', { name: 'Fechar' }).click();
  await page.getByText('Folha analítica').click();
  await send(page);
  await answer(page, failed);
  platform.mend('POST config');
  await send(page);
  await answer(page, missing);
  expect(platform.sent(relay)).toHaveLength(0);

  platform.data.applications.find(({ application }) => application.category === 'condo_manager')!.id_portal = 2;
  await sendForFile(page);
});

test('who has no access still finds what the portal opens to all', async ({ page, open, platform }) => {
  const config = { residents_can_view: true };
  platform.data.config[1]!['personnel_department'] = { has_access: false, config };
  await open('resident', 'personnel-department');
  await expect(page.getByText('Você não possui acesso a esse módulo.')).toBeVisible();
  await expect(page.getByText('Escala de férias')).toBeVisible();
  await expect(page.getByText('Recibo de pagamento')).toBeHidden();
});

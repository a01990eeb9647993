import { years } from '../platform/financial-summary-ledger.ts';
import { choose, expect, test } from './fixtures.ts';
import { asked, playPhone } from './phone.ts';

test('the finances have a tab for each view that the portal opens to the user', async ({ page, open, platform }) => {
  const budget = platform.data.config[1]!['budget']!;
  Object.assign(budget, { has_finance_position: { active: true, name: '' }, has_revenue_expenses: false });
  await open('resident', 'financial-summary');
  await expect(page.getByRole('tab')).toHaveText([
    'Posição Financeira',
    'Orçado e realizado',
    'Relatórios',
    'Pasta Digital',
  ]);

  for (const flags of [{ has_budget: false }, { has_budget: true, has_finance_position: { active: false } }]) {
    Object.assign(budget, flags, {
      has_planned_carried_out: false,
      has_financial_reports: false,
      has_digital_accountability: false,
    });
    await open('resident', 'financial-summary');
    await expect(page.getByText('Você não tem acesso a nenhuma aba do financeiro.')).toBeVisible();
    await expect(page.getByRole('tab')).toHaveCount(0);
  }
});

test('the budget is compared month by month, down to the accounts', async ({ page, open, platform }) => {
  const report = 'GET portal/:id/report/planned_carried_out';
  const year = years[1]!;
  await page.clock.install({ time: `${year}-10-31T12:00:00-03:00` });
  platform.fail(report, { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await open('resident', 'financial-summary-predict');
  await choose(page, 'Mês', `03/${year}`);
  await expect.poll(() => platform.sent(report)).toHaveLength(2);
  await expect(page.getByText('Fora do ar')).toBeVisible();
  platform.mend(report);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  const march = page.getByRole('button', {
    name: /^MAR \d\d Orçado R\$ [\d.,]+ Realizado R\$ [\d.,]+ Diferença: R\$ -?\d/,
  });
  await expect(march).toBeVisible();
  expect(platform.sent(report).map(({ path }) => path.split('?')[1])).toEqual([
    `month=10&year=${year}`,
    `month=03&year=${year}`,
    `month=03&year=${year}`,
  ]);

  await page.getByRole('tab', { name: 'Resultado' }).click();
  await expect(page.getByText(`MAR ${year - 2000}`)).toBeVisible();
  await expect(march).toHaveCount(0);
  await page.getByRole('tab', { name: 'Despesa', exact: true }).click();
  await march.click();
  const title = page.getByRole('heading', { name: `março ${year} (Despesa)` });
  await expect(title).toBeVisible();
  await expect(page.getByText('Diferença acumulada')).toBeVisible();
  await page.getByRole('button', { name: 'Manutenção' }).click();
  // A tap on a page that is still coming in opens no other one like it.
  await expect(async () => {
    await page.getByRole('button', { name: 'Elevadores' }).click();
    await expect(page.getByRole('heading', { name: 'Elevadores' })).toBeVisible({ timeout: 3000 });
  }).toPass();
});

test('the bars of the months are as long as their amounts', async ({ page, open, platform }) => {
  const answer = (...amounts: [planned: number, carried_out: number][]) => {
    const months = amounts.map(([planned, carried_out], i) => ({ month: `2026-${i + 1}`, planned, carried_out }));
    const body = { revenue: { months }, expense: { months } };
    platform.fail('GET portal/:id/report/planned_carried_out', { status: 200, body });
    return open('resident', 'financial-summary-predict');
  };
  const widths = () =>
    page.locator('q-bar-line span').evaluateAll(bars => bars.map(({ style }) => Math.round(parseFloat(style.width))));
  // The longest ones leave room for their texts.
  await answer([100, 70], [0, -35]);
  await expect.poll(widths).toEqual([71, 50, 0, 25]);
  await expect(page.getByText('R$ -35,00')).toBeVisible();
  await answer([0, 0]);
  await expect.poll(widths).toEqual([0, 0]);
});

test('the finance position is framed, but nothing that could run as the app', async ({ page, open, platform }) => {
  const [url, position] = [`${platform.url}/files/place/Caixa.svg`, 'financial-summary-report-finance-position'];
  const answer = (...urls: unknown[]) =>
    platform.fail('GET portal/:id/report/finance', { status: 200, body: urls.map(url => ({ name: 'Posição', url })) });
  const { promise: answered, resolve } = Promise.withResolvers<void>();
  await page.route('**/posicao.html', async route => {
    await answered;
    await route.continue();
  });
  await open('resident', position);
  await expect(page.locator('iframe')).toBeVisible();
  await expect(page.getByLabel('Carregando')).toBeVisible();
  resolve();
  await expect(page.getByLabel('Carregando')).toHaveCount(0);
  await expect(page.frameLocator('iframe').getByText('Fundo de reserva')).toBeVisible();
  answer('https://example.com/', url, 'javascript:parent.alert(1)', null);
  await open('resident', position);
  await expect(page.locator('iframe')).toHaveAttribute('src', url);
  answer('javascript:parent.alert(1)', '/', 'data:text/html,x');
  await open('resident', position);
  await expect(page.getByText('Sem dados disponíveis no momento')).toBeVisible();
  await expect(page.locator('iframe')).toHaveCount(0);
});

test('a page in the frame can neither take the place of the app nor, on an iPhone, speak with the plugins', async ({
  page,
  open,
  platform,
}) => {
  const [url, position] = ['https://example.com/posicao', 'financial-summary-report-finance-position'];
  platform.fail('GET portal/:id/report/finance', { status: 200, body: [{ name: 'Posição', url }] });
  const body = '<a href="https://example.com/falso" target="_top" onclick="this.textContent = \'Tentou\'">Entrar</a>';
  await page.route(url, route => route.fulfill({ contentType: 'text/html', body }));
  await open('resident', position);
  await page.frameLocator('iframe').getByText('Entrar').click();
  await expect(page.frameLocator('iframe').getByText('Tentou')).toBeVisible();
  await expect(page).toHaveURL(new RegExp(`^${platform.url}`));
  await expect(page.getByRole('heading', { name: 'Posição Financeira' })).toBeVisible();

  await playPhone(page, { AppLauncher: ['openUrl'] }, { system: 'ios', answers: { openUrl: { completed: true } } });
  await open('resident', position);
  await page.getByRole('button', { name: 'Abrir' }).click();
  await expect.poll(() => asked(page, 'AppLauncher')).toEqual([['openUrl', { url }]]);
  await expect(page.locator('iframe')).toHaveCount(0);
});

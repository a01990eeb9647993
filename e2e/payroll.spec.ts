import { answer, choose, expect, opened, test } from './fixtures.ts';

test('an employee opens the payslip of a month, and hears when there is none', async ({ page, open, platform }) => {
  await open('gatekeeper', 'payroll');
  await page.getByRole('button', { name: 'Holerite' }).click();
  const send = page.getByRole('button', { name: 'Enviar' });
  expect(await opened(page, () => send.click())).toContain('Holerite');

  await choose(page, 'Mês', 'Março');
  await choose(page, 'Ano', '2019');
  platform.fail('GET payroll/payslip', { status: 503, body: { code: 503, description: 'Volte mais tarde' } });
  await send.click();
  await answer(page, 'Volte mais tarde');
  platform.mend('GET payroll/payslip');
  await send.click();
  await answer(page, 'Nenhum registro encontrado', 'Fechar');
  expect(platform.sent('GET payroll/payslip').at(-1)!.path).toMatch(/\?id_portal=1&id_user=3&reference=201903$/);
});

test('an employee reads when they were away, as the platform writes it', async ({ page, open, platform }) => {
  platform.data.payroll.leaves[1]!.end = '';
  platform.fail('GET payroll/leave_of_absence', { status: 0 });
  await open('gatekeeper', 'leave-of-absence');
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor.')).toBeVisible();
  platform.mend('GET payroll/leave_of_absence');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.locator('ion-card dd')).toHaveText([
    `${platform.data.payroll.leaves[0]!.begin} - até o momento`,
    '03/03/2025 -',
    '10/06/2023 - 28/07/2023',
  ]);
});

import { choose, expect, test } from './fixtures.ts';

test('the insurance is shown from the plan to the visit, and begins anew', async ({ page, open, platform }) => {
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  await open('resident', 'insurance');
  await tap('Continuar');
  await page.getByText('Eletricista').click();
  const booking = page.locator('insurance-request-booking-page');
  await choose(booking, 'Escolha o serviço', 'Consertos elétricos');
  await booking.getByRole('button', { name: 'Dia' }).click();
  await tap('Confirmar');
  await expect(booking.getByRole('button', { name: 'Agendar' })).toBeDisabled();
  await tap('Contratar');
  const buying = page.locator('insurance-buy-page');
  await choose(buying, 'Cobertura', 'R$ 14,90 - Bronze');
  await expect(buying.getByText('R$ 50.000')).toHaveCount(4);
  await tap('Avançar');
  await expect(buying.getByRole('textbox', { name: 'Cartão de crédito' })).toBeDisabled();
  await tap('Concluir');
  await expect(page.getByText('Plano contratado com sucesso')).toBeVisible();
  await booking.getByRole('button', { name: 'Agendar' }).dblclick();
  await page.getByRole('tab', { name: 'Acompanhar (1)' }).click();
  await expect(page.getByText('Consertos elétricos')).toBeVisible();
  await expect(page.getByText(/^\d\d\/\d\d\/\d{4}$/)).toBeVisible();
  await page.getByRole('tab', { name: 'Meu seguro' }).click();
  await tap('Ver apólice');
  await tap('Fechar');

  await page.reload();
  await expect(page.getByRole('tab', { name: 'Acompanhar (1)' })).toBeVisible();
  await tap('Recomeçar');
  await tap('Continuar');
  await expect(page.getByRole('tab', { name: 'Acompanhar', exact: true })).toBeVisible();
  expect(platform.requests.filter(({ path }) => path.includes('insurance'))).toEqual([]);
});

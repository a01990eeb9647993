/*
 * Tests the page on which tenants and owners see their rented properties, with payment slips and
 * monthly extracts. Each test first shapes the platform's data or makes a route fail, then opens
 * the page and goes through a property to its documents. Dates are set relative to the current
 * time where a limit is at stake, and fixed where their display is. Two tests replace the phone's
 * plugins, so that the calls of the app can be read back.
 */
import dayjs from 'dayjs';
import { answer, expect, opened, test } from './fixtures.ts';
import { asked, calls, failCall, playPhone } from './phone.ts';

test('a tenant opens the payment slip of a month, as long as a bank takes the payment', async ({
  page,
  open,
  platform,
}) => {
  const now = Date.now();
  const [first, second, third, fourth] = platform.data.realEstateUser.billings;
  // A billing without a due date is labelled with its reference, here the year alone as the month
  // is null, and a value of 0 must read "R$ 0,00" instead of being left out.
  Object.assign(third!, { duedate: null, reference_month: null, reference_year: 2020, value: 0 });
  // The last day of all counts whole.
  Object.assign(fourth!, { limit_payment_date: dayjs(now).format('YYYY-MM-DD'), value: '1.500,00' });
  // Midnight in the far east is still the day before here.
  Object.assign(first!, {
    duedate: '2021-03-10T00:00:00+09:00',
    limit_payment_date: new Date(now + 60_000).toISOString(),
  });
  // This limit passed one millisecond ago, while the first billing has 60,000 ms, a minute, left.
  // The value is text that already has its separators and must be shown unchanged as 1.500.
  Object.assign(second!, {
    duedate: '2021-02-10T00:00:00-03:00',
    limit_payment_date: new Date(now - 1).toISOString(),
    value: '1.500',
  });
  await open('owner', 'real-estate-user');
  await page.getByText('Avenida da Praia').click();
  await expect(page.getByText('2020 - R$ 0,00', { exact: true })).toBeVisible();
  await page.getByText('- 10/02/2021 - R$ 1.500').click();
  await expect(page.getByText('Data limite de pagamento em banco expirada')).toBeVisible();
  await page.locator('ion-alert').getByRole('button', { name: 'Fechar' }).click();

  // Midnight at +09:00 is 15:00 UTC on 9 March, yet the row must say 10/03: the day counts as it
  // was written, not as converted to the local zone.
  await page.getByText('- 10/03/2021 - R$ 2.150,50').click();
  const slip = await opened(page, () => page.getByRole('button', { name: 'Abrir' }).click());
  expect(slip).toMatch(/\/files\/paper\/Boleto.*\.pdf$/);
  // One request for a file shows that the expired slip was refused without asking the platform for
  // it.
  expect(platform.sent('GET real_estate/billing/:id/:serie/file')).toHaveLength(1);
  // The fourth billing has today's date without a time as its limit, so it is still payable at any
  // hour of the day.
  await page.getByText('R$ 1.500,00').click();
  await answer(page, 'Boleto gerado com sucesso', 'Cancelar');
});

test('on a phone the payment slip is downloaded and opened, and a failure is told', async ({
  page,
  open,
  platform,
}) => {
  // The limit is moved a minute ahead, because the slip would not be offered once it had passed.
  platform.data.realEstateUser.billings[0]!.limit_payment_date = new Date(Date.now() + 60_000).toISOString();
  await playPhone(page, { Filesystem: ['downloadFile', 'getUri'], FileOpener: ['open'] });
  await open('owner', 'real-estate-user');
  await page.getByText('Avenida da Praia').click();
  const openSlip = async () => {
    await page.getByText('R$ 2.150,50').first().click();
    await page.getByRole('button', { name: 'Abrir' }).click();
  };
  await openSlip();
  const opening = ['downloadFile', 'getUri', 'open'];
  // Other calls to plugins are filtered out, and the order of these three matters: the file is
  // downloaded, its address is asked for, and then it is opened.
  await expect.poll(async () => (await calls(page)).filter(name => opening.includes(name))).toEqual(opening);

  await failCall(page, 'downloadFile');
  await openSlip();
  await expect(page.getByText('Ocorreu um erro ao efetuar o Download.')).toBeVisible();
});

test("an owner reads a month's extract, whose scripts never run", async ({ page, open, platform }) => {
  const html = '<h1>Locação de março</h1><script>alert(1)</script><img src="x" onerror="alert(1)">';
  const [first, second] = platform.data.realEstateUser.extracts;
  // The extract is encoded as Latin-1 before base64, so "ç" is one byte. The heading is found
  // below only if the page decodes it the same way; read as UTF-8 the letters would be broken.
  Object.assign(first!, { ref_month: 3, ref_year: 2021, content: Buffer.from(html, 'latin1').toString('base64') });
  // A "%" is not valid base64, which gives an extract that can't be decoded and must end in a
  // message.
  Object.assign(second!, { ref_month: null, ref_year: 2020, content: '%' });
  // Both the script and the onerror handler would call alert, which raises this event and fails
  // the test.
  page.on('dialog', () => expect(false, 'a script ran').toBe(true));
  await playPhone(page, { ScreenOrientation: ['lock', 'unlock'] });
  await open('owner', 'real-estate-user');
  await page.getByText('Rua Domingos de Morais').click();
  await page.getByText('03/2021').click();
  await expect(page.getByRole('heading', { name: 'Locação de março' })).toBeVisible();
  await page.getByRole('button', { name: 'Fechar' }).last().click();
  // The screen was turned for the extract alone.
  await expect
    .poll(() => asked(page, 'ScreenOrientation'))
    .toEqual([['lock', { orientation: 'landscape' }], ['lock', { orientation: 'portrait' }], ['unlock']]);
  // Without a month the row is labelled with the year alone. The exact match keeps it apart from
  // texts that merely contain 2020.
  await page.getByText('2020', { exact: true }).click();
  await expect(page.getByText('Não foi possível abrir este extrato.')).toBeVisible();
});

test('a property in a role that the app does not know is listed, and opens nothing wrong', async ({
  page,
  open,
  platform,
}) => {
  Object.assign(platform.data.realEstateUser.properties[0]!, { profile: 'guarantor' });
  // Nothing is known of another one.
  Object.assign(platform.data.realEstateUser.properties[1]!, { property: null });
  await open('owner', 'real-estate-user');
  const row = page.locator('q-list-row', { hasText: 'Rua Domingos de Morais' });
  // The whole text of the row is compared. Address and district follow each other without a space
  // because they are separate elements.
  await expect(row).toHaveText('Rua Domingos de Morais, 1280, apto 92Vila Mariana - São Paulo/SP');
  await row.click();
  await expect(page.getByText('Esta página ainda não está disponível')).toBeVisible();
});

test('who has no properties is told so, but only once the platform has said so', async ({ page, open, platform }) => {
  platform.fail('GET real_estate/property/:id', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await open('resident', 'real-estate-user');
  await expect(page.getByText('Fora do ar')).toBeVisible();
  platform.mend('GET real_estate/property/:id');
  const empty = page.getByText('Você não possui nenhum imóvel.');
  // The route works again, but the page hasn't asked yet. After a failure it must not claim that
  // there are no properties; that may appear only after the retry has brought an empty answer.
  await expect(empty).toBeHidden();
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(empty).toBeVisible();
});

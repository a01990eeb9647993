/*
 * Tests the panel in which a maker of lockers or doors ties condominiums to the platform and
 * removes them again. openPanel enters it through an address with tokens, and row and act then
 * work on its lists. The tests change the platform's data before the page loads, make single
 * routes fail to see that the panel recovers, and two of them end by opening the manager's page,
 * to check that the change shows on the other side too.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/platform.ts';
import { accounts } from '../platform/users.ts';
import { answer, expect, test } from './fixtures.ts';

/**
 * The keys are names of accounts and the values pages, so the account given to openPanel settles
 * both whose tokens are used and which panel opens.
 */
const panels = { lockerMaker: 'smartlocker-provider-index', doorMaker: 'access-control-provider-index' };

/** Opens a maker's panel as the platform's web application does. */
async function openPanel(page: Page, { data }: Platform, account: keyof typeof panels) {
  const { id_provider } = data.providerIntegration.find(({ id_user }) => id_user === accounts[account])!;
  // A maker has several applications under the same id_provider. The one without a portal is the
  // maker's own; the others are installations in condominiums.
  const own = data.applications.find(found => !found.id_portal && found.id_provider === id_provider)!;
  const { token } = data.users.find(({ id_user }) => id_user === accounts[account])!;
  await page.goto(`/?token=${token}&app_token=${own.token}&id_provider=${id_provider}&page=${panels[account]}`);
}

/**
 * hasText matches part of a text, so 'Solar do Porto' also fits '2 - Edifício Solar do Porto'.
 * While the dialog with the portals is open, its row has to be named in full, or two rows would
 * match.
 */
const row = (page: Page, name: string) => page.locator('q-list-row', { hasText: name });

/**
 * The actions of a row aren't on the row itself: clicking it opens an action sheet, and the button
 * is looked for there.
 */
async function act(page: Page, name: string, action: string) {
  await row(page, name).locator('.row').click();
  await page.locator('ion-action-sheet').getByRole('button', { name: action }).click();
}

test('a maker of lockers ties a condominium to the platform, whose manager then finds them', async ({
  page,
  open,
  platform,
}) => {
  await openPanel(page, platform, 'lockerMaker');
  await expect(row(page, 'Jardim das Acácias')).toBeVisible();
  await page.getByRole('tab', { name: 'Não habilitados' }).click();
  await expect(row(page, 'Condomínio de demonstração').getByRole('button')).toHaveCount(0);
  // The failure is set before the action that needs the route, so the dialog opens with the error
  // and its retry button is put to the test.
  platform.fail('GET application/parent', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await act(page, 'Solar do Porto', 'Habilitar');
  await expect(page.getByText('Fora do ar')).toBeVisible();
  platform.mend('GET application/parent');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();

  // The portals that have lockers already are left out.
  await expect(page.locator('ion-modal q-list-row .title')).toHaveText([/^\s*2 - /, /^\s*4 - /, /^\s*5 - /]);
  await page.getByRole('button', { name: 'Aplicativo' }).press('Enter');
  await page.locator('ion-action-sheet').getByText('Armário Pronto Mini').click();
  platform.fail('POST application/install/:id', { status: 500, body: { code: 500, description: 'Tente mais tarde' } });
  // The dialog has to survive the refusal with the chosen application intact, because the same row
  // is used again once the route is mended.
  await act(page, '2 - Edifício Solar do Porto', 'Habilitar');
  await answer(page, 'Tente mais tarde');
  platform.mend('POST application/install/:id');
  await act(page, '2 - Edifício Solar do Porto', 'Habilitar');
  await expect(page.getByText('Integração realizada com sucesso')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(row(page, 'Solar do Porto')).toHaveCount(0);
  // The record is asked for the real path, with application 8, while the failure was set by
  // pattern. The last entry is the attempt that worked. It ties the maker's ARM-3 to portal 2,
  // which appears both inside the configuration and beside it.
  expect(platform.sent('POST application/install/8').at(-1)!.body).toMatchObject({
    configuration: { id_portal_vendor: 'ARM-3', id_portal_gateway: 2, portal_name: 'Solar do Porto' },
    parent: {},
    application: { name: 'Armário Pronto Mini' },
    portal: { id_portal: null, portal_type: 'Condomínio' },
    id_portal: 2,
    id_provider: '2',
  });

  // The manager enters portal 2, the one just tied, and must find the application there.
  await open('manager', 'smartlocker-integration-index', undefined, 2);
  await expect(page.getByRole('heading', { name: 'Armário Pronto Mini' })).toBeVisible();
});

test('a condominium gets no second portal when only the answer was lost', async ({ page, platform }) => {
  await openPanel(page, platform, 'lockerMaker');
  await page.getByRole('tab', { name: 'Não habilitados' }).click();
  await act(page, 'Solar do Porto', 'Habilitar');
  // fetch lets the request reach the platform, which installs the application, and abort then
  // takes the answer away from the browser. The panel sees a failure although the work was done.
  await page.route('**/application/install/*', async route => {
    await route.fetch();
    await route.abort();
  });
  await act(page, '2 - Edifício Solar do Porto', 'Habilitar');
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  // The dialog closes instead of offering the portal again, and the enabled list shows what the
  // platform really has. A second attempt from the open dialog could install twice.
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await page.getByRole('tab', { name: 'Habilitados', exact: true }).click();
  await expect(row(page, 'Solar do Porto')).toBeVisible();

  // The interception also matches the address used for removing an installation, so it has to go
  // before the next step.
  await page.unrouteAll();
  const expired = { code: 401, description: 'Sessão expirada' };
  platform.fail('DELETE application/install/:token', { status: 401, body: expired });
  await act(page, 'Solar do Porto', 'Inativar');
  // The first answer confirms the question, the second closes the message about the ended session.
  // After that the app shows its sign-in choice.
  await answer(page, 'Deseja realmente desativar esse portal?');
  await answer(page, 'Sessão expirada');
  await page.getByRole('button', { name: 'Já sou cadastrado' }).click();
});

test('a maker of doors opens them in a condominium, and takes them out of it', async ({ page, open, platform }) => {
  const { applications, providerIntegration } = platform.data;
  const siam = applications.find(({ id_install }) => id_install === 8)!;
  // The token contains "/" and "?", so the panel must encode it in the path. Unencoded, it would
  // be split into a further segment and a query, and would miss the DELETE route.
  Object.assign(siam, { id_provider: 1, token: 'a/b?c' });
  providerIntegration[1]!.portals[1] = { id_portal: '9', name: 'Serra', active: true, id_install: 8 };
  // The original handler is kept before it is replaced, so that the new one can add an entry in
  // front of the usual answer. That entry has no vendor and names an installation that is gone,
  // and the panel must still work with it.
  const answerOf = platform.data.relay['Portal\\All']!;
  platform.data.relay['Portal\\All'] = (request, target) => [
    { vendor: null, gateway: { id_gateway: 1, app_token: 'deleted' } },
    ...(answerOf(request, target) as object[]),
  ];
  await openPanel(page, platform, 'doorMaker');
  // Here the request succeeds but brings no portal. That has to be told as an error, not opened as
  // an empty page.
  platform.fail('POST me/change-portal', { status: 200, body: { portal: null } });
  await act(page, 'Serra', 'Abrir');
  await answer(page, 'Erro ao buscar Portal(is)');
  platform.mend('POST me/change-portal');
  await act(page, 'Serra', 'Abrir');
  await expect(page.getByText('5 - Condomínio Vista da Serra')).toBeVisible();

  // This page works in the name of the condominium's installation. The panel goes on in the maker's.
  await page.getByRole('button', { name: 'Perfis dos moradores' }).first().click();
  await expect(page.getByText('A conexão com a SIAM está funcionando.')).toBeVisible();
  // Two pages lie on top of the panel, and they are left in the reverse order of opening.
  for (const left of ['access-control-integration-user-unit', 'integration-index']) {
    await page.locator(left).getByRole('button', { name: 'Voltar' }).click();
  }
  platform.fail('DELETE application/install/:token', {
    status: 403,
    body: { code: 403, description: 'Sem permissão' },
  });
  // Removing works under the maker's own token again, after the pages above used that of the
  // installation. On the refusal the row stays, so the action can be repeated.
  await act(page, 'Serra', 'Inativar');
  await answer(page, 'Deseja realmente desativar esse portal?');
  await answer(page, 'Sem permissão');
  platform.mend('DELETE application/install/:token');
  await act(page, 'Serra', 'Inativar');
  // What has worked shows also when the list can't be loaded after it.
  platform.fail('POST application/input-request/execute/:uuid', { status: 500 });
  // The list is made to fail while the question is still open, so the removal itself goes through
  // and the loading after it meets the error.
  await answer(page, 'Deseja realmente desativar esse portal?');
  await answer(page, 'Portal inativado');
  await expect(row(page, 'Serra')).toHaveCount(0);
  await page.getByRole('tab', { name: 'Não habilitados' }).click();
  await expect(row(page, 'Serra')).toBeVisible();
  // toContain compares by identity, so the object found at the start is enough to show that the
  // installation has left the platform's data.
  expect(applications).not.toContain(siam);

  await open('manager', 'access-control-integration-index', undefined, 5);
  await expect(page.locator('q-section h2')).toHaveText(['SIAM (portaria sul)']);
});

/*
 * Takes access profiles from editing, copying and importing to their use for blocks, units and
 * common areas. The platform answers commands from a table of handlers by event name. Tests
 * replace one handler to refuse a single command, or to carry it out and lose the answer, while a
 * failure on the shared route stops whatever goes through it. Profiles and links are read from the
 * platform's live data, so an object fetched at the start of a test shows later what the pages
 * have stored.
 */
import type { Page } from '@playwright/test';
import { fill } from '../platform/access-control-integration-fill.ts';
import { refusal } from '../platform/api.ts';
import { answer, expect, test } from './fixtures.ts';

/**
 * Lists of profiles and the zones or doors for a form come through this one route, so a failure
 * set here hits both the page and the form.
 */
const relay = 'POST application/input-request/execute/:uuid';
const entry = (page: Page, name: string) => page.getByRole('checkbox', { name });
const names = (rows: { name: string }[]) => rows.map(({ name }) => name);

/** Chooses what is to be done with an access profile. */
async function act(page: Page, profile: string, action: string) {
  // The exact name matters: "Cobertura" is also part of "[Duplicado] Cobertura", and a match by
  // parts would find both rows.
  await page.getByRole('button', { name: profile, exact: true }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: action }).click();
}

test('profiles open zones at their times, and stay as they were entered when they are refused', async ({
  page,
  open,
  platform,
}) => {
  const { profiles } = platform.data.accessControlIntegration[1]!;
  await open('manager', 'access-control-integration-index');
  await page.getByRole('button', { name: 'Perfis de acesso' }).first().click();

  // One of its zones is gone in the system, two have come since. Somebody else has changed the profile meanwhile.
  const resident = page.getByRole('button', { name: 'Morador', exact: true });
  await expect(resident).toBeVisible();
  // The list on the page is older than this change. Editing has to start from the profile as it is
  // now: there the tap on "Garagem" ticks it, whereas on the old state it would untick it.
  Object.assign(profiles[0]!.zones![1]!, { selected: false, time_schedule: null });
  await act(page, 'Morador', 'Editar');
  // Six are the five zones that the saved profile contains below, and the box for all of them.
  await expect(page.getByRole('checkbox')).toHaveCount(6);
  await entry(page, 'Garagem').click();
  await entry(page, 'Cobertura').click();
  await page.locator('q-list-row', { hasText: 'Cobertura' }).getByRole('button', { name: 'Horário' }).click();
  await page.getByRole('button', { name: 'Fim de semana' }).click();
  await expect(entry(page, 'Cobertura')).toContainText('Com acesso - Fim de semana');

  await page.getByLabel('Nome').fill('Visitante');
  // The name is taken, so nothing is stored. The form stays open with its zones and times, and
  // only the name has to be corrected.
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Já existe um perfil "Visitante".');
  await page.getByLabel('Nome').fill('Cobertura');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Perfil salvo!');
  const always = { id_schedule: 1, name: 'Sempre' };
  // "Portão antigo" stays although the system no longer has it, and the untouched "Área da
  // piscina" is listed without being selected. "Garagem" had lost its time and has the usual one
  // again, while "Cobertura" has the one that was chosen.
  expect(profiles[0]).toEqual({
    id_access_profile: '101',
    unique_id: 'profile_101',
    name: 'Cobertura',
    active: true,
    zones: [
      { id_zone: '1', name: 'Hall social', selected: true, time_schedule: always },
      { id_zone: 2, name: 'Garagem', selected: true, time_schedule: always },
      { id_zone: 9, name: 'Portão antigo', selected: true, time_schedule: always },
      { id_zone: 3, name: 'Área da piscina', time_schedule: always },
      { id_zone: 4, name: 'Cobertura', selected: true, time_schedule: { id_schedule: 3, name: 'Fim de semana' } },
    ],
  });

  // What is changed in a copy, or not saved, leaves the profile alone.
  await act(page, 'Cobertura', 'Duplicar');
  // This unticks the zone in the copy. If copy and original shared their zones, the check further
  // down would find it unticked in the original too.
  await entry(page, 'Hall social').click();
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Perfil criado!');
  await act(page, 'Cobertura', 'Editar');
  await expect(entry(page, 'Hall social')).toBeChecked();
  await page.getByLabel('Nome').fill('Ninguém');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await act(page, 'Cobertura', 'Remover');
  await answer(page, 'Deseja realmente remover?');
  await answer(page, 'O perfil "Cobertura" está em uso na estrutura do condomínio.');
  await act(page, '[Duplicado] Cobertura', 'Remover');
  await answer(page, 'Deseja realmente remover?');
  await answer(page, 'Perfil removido!');
  // The remaining names show three things at once: closing the form did not store "Ninguém", the
  // profile in use was not removed, and the copy is gone.
  await expect(page.locator('q-list-row')).toHaveText(['Cobertura', 'Visitante', 'Prestador de serviço']);
});

test('a new profile opens doors, also when the system answers at the second try only', async ({
  page,
  open,
  platform,
}) => {
  const system = platform.data.accessControlIntegration[6]!;
  // The list is emptied before the page opens; the result is read through the system object later,
  // since saving may replace the array.
  system.profiles = [];
  await open('manager', 'access-control-integration-access-profile', undefined, 2);
  await expect(page.getByText('Nenhum perfil encontrado')).toBeVisible();
  platform.fail(relay, { status: 500, body: { code: 500, description: 'Fora do ar' } });
  // Without the list of profiles there can be new ones all the same.
  await page.reload();
  await expect(page.getByText('Fora do ar')).toBeVisible();
  await expect(page.getByText('Importar perfis', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: 'Adicionar' }).click();
  await expect(page.locator('ion-modal').getByText('Fora do ar')).toBeVisible();
  await page.getByLabel('Nome').fill('Zelador');
  // Enter in the name field must not save while the doors are missing. A profile stored here would
  // make a second entry in the list that is compared at the end.
  await page.getByLabel('Nome').press('Enter');
  platform.mend(relay);
  // The retry fetches the doors only; the name typed before it has to survive, as it is not
  // entered again.
  await page.locator('ion-modal').getByRole('button', { name: 'Tentar novamente' }).click();
  // All three doors are ticked at first, then "Porta social" is taken out: devices 1 and 3 stay
  // selected, and 2 is sent as not selected.
  await entry(page, 'Todos').click();
  await entry(page, 'Porta social').click();
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Perfil criado!');
  await expect(page.getByRole('button', { name: 'Zelador' })).toBeVisible();
  expect(system.profiles).toMatchObject([
    {
      name: 'Zelador',
      active: true,
      devices: [
        { id_device: 1, selected: true },
        { id_device: 2, selected: false },
        { id_device: 3, selected: true },
      ],
    },
  ]);
});

test("profiles that are made in the system itself are imported, and then become people's", async ({
  page,
  open,
  platform,
}) => {
  platform.fail(relay, { status: 500 });
  await open('manager', 'access-control-integration-profiles');
  await expect(page.getByText('Ocorreu um erro')).toBeVisible();
  platform.mend(relay);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByRole('button', { name: 'Perfil antigo' })).toBeVisible();
  await page.getByText('Redefinir acessos', { exact: true }).click();
  await answer(page, 'é necessário que os perfis sejam importados');
  // The first answer confirms the question, the second closes the refusal: accesses cannot be
  // reset before the profiles have been imported.
  await answer(page, 'Importe os perfis antes de redefinir os acessos.');
  await page.getByText('Importar perfis', { exact: true }).click();
  await answer(page, 'serão perdidos', 'Cancelar');
  await page.getByText('Importar perfis', { exact: true }).click();
  await answer(page, 'serão perdidos');
  const { profiles, ownProfiles } = platform.data.accessControlIntegration[5]!;
  // Waiting for the rows comes first, because the import is still running after the confirmation.
  // Only then can the stored lists be compared.
  await expect(page.locator('q-list-row')).toHaveText(names(ownProfiles));
  expect(names(profiles)).toEqual(names(ownProfiles));
  await page.getByText('Redefinir acessos', { exact: true }).click();
  await answer(page, 'é necessário que os perfis sejam importados');
  await answer(page, 'Perfis redefinidos com sucesso!');

  // The answer to another import is lost.
  const importAll = platform.data.relay['AccessControl\\Profile\\Import']!;
  // This handler does the whole import and then fails, so the platform has new profiles while the
  // page is told of an error.
  platform.data.relay['AccessControl\\Profile\\Import'] = async (...command) => {
    await importAll(...command);
    throw refusal(504, 'Sem resposta');
  };
  // Without a changed name, the lists before and after the second import would look alike, and the
  // last check would prove nothing.
  ownProfiles[0]!.name = 'Moradores da noite';
  await page.getByText('Importar perfis', { exact: true }).click();
  await answer(page, 'serão perdidos');
  await answer(page, 'Sem resposta');
  await expect(page.locator('q-list-row')).toHaveText(names(ownProfiles));

  await page.getByRole('button', { name: 'Madrugada' }).click();
  // Waiting for this button makes sure that the menu is open. Otherwise the next check would pass
  // simply because nothing is there yet.
  await expect(page.getByRole('button', { name: 'Duplicar' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Editar' })).toHaveCount(0);
});

/** Taps a record, what it is to be tied to, if there are several, and the choice. */
async function tie(page: Page, record: string, choice: string, column?: string) {
  await page.getByRole('button', { name: record }).click();
  if (column) await page.locator('ion-action-sheet').getByRole('button', { name: column }).click();
  await page.locator('ion-modal').getByRole('button', { name: choice }).click();
  // The dialog has to be gone before the next call, or its buttons could be mistaken for those of
  // the next one.
  await expect(page.locator('ion-modal')).toHaveCount(0);
}

test('blocks, units and common areas get their access profiles', async ({ page, open, platform }) => {
  const { accessControlIntegration, relay } = platform.data;
  // Reduces the links of one group to three identifiers, read anew at each call, so that the same
  // function serves after several saves.
  const linksOf = (group: string) =>
    accessControlIntegration[1]!.links
      .filter(link => link.group === group)
      .map(({ id_gateway, id_vendor, unique_id }) => [id_gateway, id_vendor, unique_id]);
  // The button is looked for within its tab's panel, since the tabs have buttons of the same name.
  const save = (tab: string) =>
    page.getByRole('tabpanel', { name: tab }).getByRole('button', { name: 'Compatibilizar', exact: true });
  await open('manager', 'access-control-integration-compatibilization-profile');
  await expect(page.getByRole('button', { name: 'Torre Ipê' })).toContainText('Morador: Morador');
  await expect(save('Divisão')).toBeDisabled();

  // The last choice counts, and outlives a refusal.
  await tie(page, 'Torre Ipê', 'Prestador de serviço', 'Morador');
  await tie(page, 'Torre Ipê', 'Visitante', 'Morador');
  await tie(page, 'Lojas', 'Visitante', 'Pessoa autorizada (saída)');
  const store = relay['Connector\\Link\\Compatibilize']!;
  // Nothing is stored here, so the choices must still be on the page: the next save sends them
  // without their being made again.
  relay['Connector\\Link\\Compatibilize'] = () => {
    throw refusal(503, 'Tente mais tarde');
  };
  await save('Divisão').click();
  await answer(page, 'Tente mais tarde');
  let sent: unknown;
  // Notes what is sent and passes the command on to the real handler, whose result the page needs.
  relay['Connector\\Link\\Compatibilize'] = (request, target) => {
    sent = request.body;
    return store(request, target);
  };
  await save('Divisão').click();
  await answer(page, 'Perfis de acesso compatibilizados com sucesso!');
  await expect(save('Divisão')).toBeDisabled();
  // Three choices were made, but two of them for the same block and the same kind of person. The
  // later one replaces the earlier, which leaves two links.
  expect(sent).toHaveLength(2);
  // Number 102 is the profile "Visitante", the second choice; the key joins the portal and the
  // block, 1 and 11.
  expect(linksOf('access_profile_resident_division')).toEqual([[11, '102', '1_11']]);
  expect(linksOf('access_profile_visitor_out_division')).toEqual([[15, '102', '1_15']]);

  // The profile of its visitors is gone.
  await page.getByRole('tab', { name: 'Unidade' }).click();
  await expect(page.getByRole('button', { name: '12 - Torre Ipê' })).toContainText('Selecione o perfil');

  // The common area belongs to the portal next door.
  const area = { id_resource: 52, id_portal: 3, name: 'Churrasqueira' };
  platform.fail('GET booking', { status: 200, body: [area] });
  await page.getByRole('tab', { name: 'Recurso' }).click();
  await tie(page, 'Churrasqueira', 'Visitante');
  await save('Recurso').click();
  await answer(page, 'Perfis de acesso compatibilizados com sucesso!');
  // The key starts with the portal that the area belongs to, 3, and not with the one that is open;
  // for area 52 that makes 3_52.
  expect(linksOf('access_resource_resident')).toContainEqual([52, '102', '3_52']);

  // Only the answer is lost: what is stored by now is nothing to save, and nothing to undo.
  relay['Connector\\Link\\Compatibilize'] = async (...command) => {
    await store(...command);
    throw refusal(504, 'Sem resposta');
  };
  await tie(page, 'Churrasqueira', 'Prestador de serviço');
  await save('Recurso').click();
  await answer(page, 'Sem resposta');
  // The page has compared its choice with what is stored now and finds no difference, so the
  // button is disabled in spite of the error.
  await expect(save('Recurso')).toBeDisabled();
  await expect(page.getByRole('button', { name: 'Churrasqueira' })).toContainText('Prestador de serviço');

  await open('manager', 'access-control-integration-compatibilization-profile', undefined, 2);
  await expect(page.getByRole('button', { name: 'Selecione o perfil' }).first()).toBeVisible();
  // This system has no common areas to tie, so the third tab is missing.
  await expect(page.getByRole('tab')).toHaveText(['Divisão', 'Unidade']);
});

test('every common area is tied to one of the system, however many there are', async ({ page, open, platform }) => {
  fill(platform.data, 1);
  // Without the system that the index hands over, the address leads there.
  await open('manager', 'access-control-integration-compatibilization-resources');
  await page.getByRole('button', { name: 'Áreas comuns' }).first().click();
  // The pair is there from the start, although the system writes the name without its accent.
  await expect(page.getByRole('button', { name: 'Salão de festas' })).toContainText('Dispositivo: Salao de Festas');
  await page
    .locator('ion-content')
    .last()
    .evaluate((content: HTMLIonContentElement) => content.scrollToBottom());
  await tie(page, 'Vaga de visitantes 40', 'Tenis');
  await page.getByRole('button', { name: 'Compatibilizar', exact: true }).click();
  await answer(page, 'Recursos compatibilizados!');
  const { links } = platform.data.accessControlIntegration[1]!;
  // Other links of this group may come before it, so the newest is taken from the end. Parking
  // space 40 has the number 1040, and "Tenis" is 903.
  expect(links.findLast(({ group }) => group === 'resource')).toMatchObject({ id_gateway: 1040, id_vendor: '903' });
});

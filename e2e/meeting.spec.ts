import type { Page, Route } from '@playwright/test';
import { release } from '../platform/meeting.ts';
import { answer, answerElsewhere, expect, hide, test } from './fixtures.ts';
import { asked, playPhone, reply } from './phone.ts';

/** The page's phone, as `playPhone` makes it. */
declare const phone: { answers: Record<string, object> };

const card = (page: Page, name: string) => page.locator('meeting-index-page ion-card', { hasText: name });
const item = (page: Page, name: string) => page.locator('q-agenda-item', { hasText: name });
const ballot = (page: Page, question: string) => page.locator('q-ballot', { hasText: question });
/** How many there are of something, as the page of an assembly counts them. */
const count = (page: Page, what: string) => page.locator('.summary button', { hasText: what }).locator('strong');
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();

/** Goes from the list into the assembly that is going on. */
async function enter(page: Page) {
  await card(page, 'Reforma da fachada').getByRole('button', { name: 'Participar' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(item(page, 'Reforma da fachada')).toBeVisible();
}

/** Enters that assembly and asks for the ballots of an item. */
async function enterToVote(page: Page, name: string) {
  await enter(page);
  await item(page, name).getByRole('button').first().click();
  await item(page, name).getByRole('button', { name: 'votar' }).click();
}

test('residents sign the attendance list and enter', async ({ page, open, platform }) => {
  platform.fail('POST meeting/:id/attendance', { status: 500 });
  await open('resident', 'meeting');
  const running = card(page, 'Reforma da fachada');
  await running.getByRole('button', { name: 'Participar' }).dblclick();
  await page.getByText('clique aqui para saber quais são').click();
  await answer(page, '32 - Torre Ipê', 'Fechar');
  await page.getByRole('button', { name: 'Não' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await running.getByRole('button', { name: 'Participar' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await answer(page, 'Não foi possível acessar esta assembleia');
  platform.mend('POST meeting/:id/attendance');
  await running.getByRole('button', { name: 'Participar' }).click();
  // The list loads anew behind the question.
  const loaded = page.waitForResponse(/meeting\?/);
  await hide(page, true);
  await hide(page, false);
  await loaded;
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(item(page, 'Reforma da fachada')).toBeVisible();
  expect(platform.sent('POST meeting/:id/attendance').map(({ path }) => path)).toEqual(
    Array(2).fill('meeting/1/attendance?id_portal=1'),
  );

  await page.getByRole('button', { name: 'participantes' }).click();
  await expect(page.locator('meeting-participants-page').getByText('Ana Beatriz Souza')).toBeVisible();
  await page.locator('meeting-participants-page').getByRole('button', { name: 'Fechar' }).click();
  await page.locator('meeting-view-page').getByRole('button', { name: 'Voltar' }).click();
  await expect(running.getByRole('button', { name: 'Acessar' })).toBeVisible();
});

test('who has signed is not asked again because of an older answer', async ({ page, open }) => {
  await open('resident', 'meeting');
  const running = card(page, 'Reforma da fachada');
  await running.getByRole('button', { name: 'Participar' }).click();
  const [read, late] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  const hold = async (route: Route) => {
    const response = await route.fetch();
    read.resolve();
    await late.promise;
    // The page may have given it up.
    await route.fulfill({ response }).catch(() => {});
  };
  await page.route(/meeting\?/, hold, { times: 1 });
  await hide(page, true);
  await hide(page, false);
  await read.promise;
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(item(page, 'Reforma da fachada')).toBeVisible();
  late.resolve();
  await page.locator('meeting-view-page').getByRole('button', { name: 'Voltar' }).click();
  await expect(running.getByRole('button', { name: 'Acessar' })).toBeVisible();
});

test('an assembly that has not begun lets nobody in until it does', async ({ page, open, platform }) => {
  const assembly = platform.data.meeting.find(({ id_meeting }) => id_meeting === 2)!;
  await open('resident', 'meeting');
  const enter = card(page, 'contas e orçamento').getByRole('button', { name: 'Participar' });
  await enter.click();
  await answer(page, 'A assembleia ainda não iniciou', 'Fechar');
  platform.fail('GET meeting/:id', { status: 204 });
  await enter.click();
  await answer(page, 'A assembleia ainda não iniciou', 'Fechar');
  // Without a connection nobody knows.
  platform.fail('GET meeting/:id', { status: 0 });
  await enter.click();
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  platform.mend('GET meeting/:id');
  assembly.begin = inMinutes(-1);
  await enter.click();
  await expect(page.getByText('Assinar lista de presença?')).toBeVisible();
});

test('the list follows the clock', async ({ page, open, platform }) => {
  const assembly = platform.data.meeting.find(({ id_meeting }) => id_meeting === 2)!;
  assembly.begin = inMinutes(5);
  await page.clock.install();
  await open('resident', 'meeting');
  await expect(card(page, 'contas e orçamento')).toContainText('Agendada');
  assembly.begin = inMinutes(-1);
  await page.clock.fastForward('06:00');
  await expect(card(page, 'contas e orçamento')).toContainText('Em andamento');
});

test('an assembly goes on before the eyes of those who are there', async ({ page, open, platform }) => {
  await open('resident', 'meeting');
  await enterToVote(page, 'Regras para o aluguel');
  const rules = item(page, 'Regras para o aluguel');
  await answer(page, 'O recurso VOTAR desta pauta ainda não foi liberado');
  await rules.getByRole('button', { name: 'anexos' }).click();
  await answer(page, 'Os ANEXOS desta pauta ainda não foram liberados');

  const loads = () => platform.sent('GET meeting/:id').length;
  const before = loads();
  release(platform, 14, 'attachments');
  await expect(rules.getByRole('button', { name: '1 anexo' })).toBeVisible();
  release(platform, 14, 'votation');
  await expect(rules).toContainText('Voto não registrado');
  platform.publish('meeting:assembleia-1', 'comment_created', {});
  await expect(count(page, 'mensagens')).toHaveText('5');
  platform.publish('meeting:assembleia-1', 'meeting_participant_updated', { id_usuario: '2' });
  platform.publish('survey:votacao-141', 'vote_saved', { total_votes: 99 });
  await expect(count(page, 'votos')).toHaveText('99');
  expect(loads()).toBe(before);
  // What was loaded before that says that nobody can vote.
  await rules.getByRole('button', { name: 'votar' }).click();
  await expect(page.getByRole('button', { name: 'Registrar voto' })).toBeVisible();
  await page.locator('meeting-vote-page').getByRole('button', { name: 'Fechar' }).click();
  // Who reads that nobody can write sees it at once when that is over.
  await rules.getByRole('button', { name: 'conversar' }).click();
  await expect(page.getByText('Opa! Você não pode enviar mensagens.')).toBeVisible();
  release(platform, 14, 'conversation');
  await expect(page.getByPlaceholder('Escreva um comentário')).toBeVisible();
  await expect(page.locator('ion-loading, ion-alert')).toHaveCount(0);
  await page.locator('q-comment-modal').getByRole('button', { name: 'Fechar' }).click();

  // After a lost connection, and after a pause, the page looks at what it has missed.
  platform.data.meeting[0]!.agenda[0]!.subject = 'Ata de março';
  platform.disconnect();
  await expect(item(page, 'Ata de março')).toBeVisible();
  platform.data.meeting[0]!.agenda[0]!.subject = 'Ata de abril';
  // A phone that wakes may be without a network for a moment.
  platform.fail('GET meeting/:id', { status: 503 });
  const sofar = loads();
  await hide(page, true);
  await hide(page, false);
  await expect.poll(loads).toBeGreaterThan(sofar);
  platform.mend('GET meeting/:id');
  await expect(item(page, 'Ata de abril')).toBeVisible();

  // Whoever is sent out leaves with all that they have opened. The realtime connection is back a moment later.
  const fee = item(page, 'Taxa extra');
  await fee.getByRole('button').first().click();
  await fee.getByRole('button', { name: 'votar' }).click();
  await ballot(page, 'Aprova a taxa extra').getByText('Aprovo', { exact: true }).click();
  await page.getByRole('button', { name: 'Registrar voto' }).click();
  await expect(page.getByText('Deseja confirmar o voto?')).toBeVisible();
  const sendOut = () =>
    expect(async () => {
      platform.publish('meeting:assembleia-1', 'meeting_participant_updated', { id_usuario: '1' });
      await expect(page.locator('ion-alert', { hasText: 'Seus dados' })).toBeVisible({ timeout: 1000 });
    }).toPass();
  await sendOut();
  await answer(page, 'Seus dados foram alterados');
  await expect(page.locator('meeting-view-page, meeting-vote-page, ion-alert')).toHaveCount(0);
  expect(platform.sent('POST survey/:id/vote')).toEqual([]);

  // What was still on its way does not open after that.
  await card(page, 'Reforma da fachada').getByRole('button', { name: 'Acessar' }).click();
  await fee.getByRole('button').first().click();
  const answerComments = platform.hold('GET meeting/agenda/:id/comments');
  await fee.getByRole('button', { name: 'conversar' }).click();
  await sendOut();
  answerComments();
  await answer(page, 'Seus dados foram alterados');
  await expect(page.locator('meeting-view-page, ion-loading, ion-modal')).toHaveCount(0);

  // Nor can attachments be chosen that were offered before.
  await card(page, 'Reforma da fachada').getByRole('button', { name: 'Acessar' }).click();
  await rules.getByRole('button').first().click();
  await rules.getByRole('button', { name: '1 anexo' }).click();
  await expect(page.locator('ion-action-sheet')).toBeVisible();
  await sendOut();
  await answer(page, 'Seus dados foram alterados');
  await expect(page.locator('meeting-view-page, ion-action-sheet')).toHaveCount(0);
});

test('a vote opens before those who wait for it', async ({ page, open, platform }) => {
  const begin = inMinutes(0.2);
  platform.data.meeting[0]!.vote_begin = begin;
  platform.data.survey.find(({ id_survey }) => id_survey === 131)!.begin = begin;
  await open('resident', 'meeting');
  await enterToVote(page, 'Taxa extra');
  await expect(page.locator('ion-alert', { hasText: 'Votação não disponível' })).toBeVisible();
  await ballot(page, 'Aprova a taxa extra').getByText('Aprovo', { exact: true }).click();
  // What they have chosen stays when the operator stops the vote.
  release(platform, 13, 'votation', false);
  await page.getByRole('button', { name: 'Registrar voto' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await answer(page, 'Esta votação não está aberta.');
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1);
});

test('a vote is shown as cast when it is, and only then', async ({ page, open, platform }) => {
  await open('resident', 'meeting');
  await enterToVote(page, 'Reforma da fachada');
  const works = item(page, 'Reforma da fachada');
  const company = ballot(page, 'Qual empresa fará a reforma?');
  const colors = ballot(page, 'Quais cores devem ser testadas?');
  const vote = colors.getByRole('button', { name: 'Registrar voto' });
  await expect(vote).toBeDisabled();
  for (const color of ['Areia', 'Verde-oliva', 'Terracota']) await colors.getByText(color).click();
  await expect(colors.getByText('Permitido selecionar apenas 2 opções.')).toBeVisible();
  await expect(vote).toBeDisabled();
  await colors.getByText('Areia').click();

  // No answer comes, and the platform does not have the vote.
  platform.fail('POST survey/:id/vote', { status: 504 });
  await vote.click();
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  await expect(colors.getByRole('checkbox', { checked: true })).toHaveCount(2);
  // No answer comes, and nobody can say whether the platform has it.
  platform.fail('GET meeting/agenda/:id', { status: 504 });
  await vote.click();
  await answer(page, 'Não recebemos a confirmação do seu voto', 'Fechar');
  platform.mend('GET meeting/agenda/:id');
  // No answer comes, but the platform has it.
  const poll = platform.data.survey.find(({ id_survey }) => id_survey === 122)!;
  poll.votes.push({ id_unit: 1106, id_user: 1, date_time: inMinutes(0), options: [2, 3] });
  await vote.click();
  await expect(page.getByText('Voto registrado com sucesso')).toBeVisible();
  await expect(colors.getByRole('button', { name: 'Alterar voto' })).toBeVisible();
  expect(platform.sent('POST survey/:id/vote')).toHaveLength(3);
  platform.mend('POST survey/:id/vote');

  // Of a change nobody can say whether it has arrived: the platform had a vote before.
  await colors.getByText('Terracota').click();
  const changed = 'POST survey/:id/vote';
  for (const [status, message, button] of [
    [504, 'Não recebemos a confirmação do seu voto', 'Fechar'],
    [500, 'Ocorreu um erro ao se comunicar com o servidor', 'Ok'],
  ] as const) {
    platform.fail(changed, { status });
    await colors.getByRole('button', { name: 'Alterar voto' }).click();
    await page.getByRole('button', { name: 'Sim' }).click();
    await answer(page, message, button);
  }
  platform.mend(changed);
  await colors.getByRole('button', { name: 'Alterar voto' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Voto atualizado com sucesso')).toBeVisible();
  expect(poll.votes.find(({ id_user }) => id_user === 1)!.options).toEqual([2]);

  await page.locator('meeting-vote-page').getByRole('button', { name: 'Fechar' }).click();
  await expect(works).toContainText('Voto parcialmente registrado');
  await works.getByRole('button', { name: 'votar' }).click();
  await company.getByText('Nenhuma das duas').click();
  await company.getByRole('button', { name: 'Registrar voto' }).click();
  await expect(page.getByText('Voto registrado com sucesso')).toBeVisible();
  await page.locator('meeting-vote-page').getByRole('button', { name: 'Fechar' }).click();
  await expect(works).toContainText('Voto registrado');
});

test('a vote that can not be changed is asked about once, and refused after that', async ({ page, open, platform }) => {
  await open('resident', 'meeting');
  await enterToVote(page, 'Taxa extra');
  const motion = ballot(page, 'Aprova a taxa extra');
  const vote = motion.getByRole('button', { name: 'Registrar voto' });
  await motion.getByText('Aprovo', { exact: true }).click();
  await vote.click();
  await page.getByRole('button', { name: 'Não', exact: true }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  expect(platform.sent('POST survey/:id/vote')).toEqual([]);
  await vote.click();
  await expect(page.getByText('Esta assembleia não permite que o voto seja alterado')).toBeVisible();
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Voto registrado com sucesso')).toBeVisible();

  // The vote stays known while nothing can be loaded, and when the operator stops the voting and releases it again.
  platform.fail('GET meeting/:id', { status: 0 });
  await page.locator('meeting-vote-page').getByRole('button', { name: 'Fechar' }).click();
  const fee = item(page, 'Taxa extra');
  await expect(fee).toContainText('Voto registrado');
  release(platform, 13, 'votation', false);
  await expect(fee).not.toContainText('Voto registrado');
  release(platform, 13, 'votation');
  await expect(fee).toContainText('Voto registrado');
  await fee.getByRole('button', { name: 'votar' }).click();
  await motion.getByRole('button', { name: 'Voto registrado' }).click();
  await answer(page, 'Opa! Você não pode alterar o voto.');
  expect(platform.sent('POST survey/:id/vote').map(({ path, body }) => [path, body])).toEqual([
    ['survey/131/vote?id_portal=1', [{ id_survey_item: 13100 }]],
  ]);
});

test('a refused vote does not count, though there is an earlier one', async ({ page, open, platform }) => {
  await open('resident', 'meeting');
  await enterToVote(page, 'Taxa extra');
  const motion = ballot(page, 'Aprova a taxa extra');
  await motion.getByText('Não aprovo').click();
  // Meanwhile somebody votes for the same unit, on another phone.
  const { votes } = platform.data.survey.find(({ id_survey }) => id_survey === 131)!;
  votes.push({ id_unit: 1106, id_user: 1, date_time: inMinutes(0), options: [0] });
  await motion.getByRole('button', { name: 'Registrar voto' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await answer(page, 'O voto desta votação não pode ser alterado.');
  await expect(page.getByText('Voto registrado com sucesso')).toHaveCount(0);
});

test('comments on an item, and its attachments', async ({ page, open, platform }) => {
  platform.fail('GET meeting/agenda/:id/comments', { status: 500 });
  await open('resident', 'meeting');
  await enter(page);
  const works = item(page, 'Reforma da fachada');
  await works.getByRole('button').first().click();
  const talk = works.getByRole('button', { name: 'conversar' });
  await talk.click();
  await answer(page, 'Erro ao tentar listar as mensagens');
  platform.mend('GET meeting/agenda/:id/comments');
  await talk.dblclick();
  const box = page.getByPlaceholder('Escreva um comentário');
  await box.fill('Quando começa?');
  await box.press('ArrowLeft');
  await box.press('ArrowLeft');
  await box.press('Enter');
  await expect(page.getByText('Quando começa?')).toBeVisible();
  await page.locator('q-comment-modal').getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('q-comment-modal')).toHaveCount(0);
  await expect(count(page, 'mensagens')).toHaveText('5');

  // What could not be sent is sent again, also when the user has said the same before.
  const write = async () => {
    await page.getByPlaceholder('Escreva um comentário').fill('E a garantia?');
    await page.getByRole('button', { name: 'Enviar' }).click();
  };
  await talk.click();
  await write();
  await expect(page.getByText('E a garantia?')).toBeVisible();
  platform.fail('POST meeting/agenda/:id/comments', { status: 0 });
  await write();
  const again = page.getByRole('button', { name: 'Clique aqui para enviar novamente' });
  await expect(again).toBeVisible();
  await page.locator('q-comment-modal').getByRole('button', { name: 'Fechar' }).click();
  platform.mend('POST meeting/agenda/:id/comments');
  await talk.click();
  await again.click();
  await expect(again).toHaveCount(0);
  await expect(page.getByText('E a garantia?')).toHaveCount(2);
  await page.locator('q-comment-modal').getByRole('button', { name: 'Fechar' }).click();

  await works.getByRole('button', { name: '3 anexos' }).click();
  await page.getByRole('button', { name: 'Laudo da fachada.pdf' }).click();
  await expect(page.getByText('Arquivo gerado com sucesso')).toBeVisible();
  expect(platform.sent('GET meeting/agenda/:id/file/:id_file').map(({ path }) => path)).toEqual([
    'meeting/agenda/12/file/122?id_portal=1',
  ]);
});

test('the results weigh as much as the units that voted', async ({ page, open, platform }) => {
  await open('resident', 'meeting');
  await card(page, 'Eleição do síndico').getByRole('button', { name: 'Acessar', exact: true }).click();
  await item(page, 'Eleição do síndico').getByRole('button').first().click();
  await item(page, 'Eleição do síndico').getByRole('button', { name: 'resultados' }).click();
  const results = page.locator('q-survey-results');
  await expect(results).toContainText('Votos válidos: 12 (60,00%) | Fração ideal: 0,554167 (55,417%)');
  await results.getByText('15.79% Sônia Moraes').click();
  await expect(results.getByText('12 - Torre Ipê | Fração ideal: 0,041667')).toBeVisible();

  // The platform's web application shows them in a frame, once they are out.
  const { token } = platform.data.users[0]!;
  const frame = (uuid: string) => `/?token=${token}&id_portal=1&page=meeting-vote&uuid=${uuid}&without_header=1`;
  await page.goto(frame('pauta-31'));
  await expect(results).toContainText('Votos válidos: 12 (60,00%)');
  await expect(results).not.toContainText('Fração');
  await expect(page.locator('ion-header')).toHaveCount(0);
  await page.goto(frame('pauta-13'));
  await expect(results).toContainText('O resultado ainda não foi liberado.');
  await expect(page.getByRole('button', { name: 'Registrar voto' })).toHaveCount(0);
});

test('an agenda in its older form lists its documents and votes', async ({ page, open, platform }) => {
  const surveys = ['Aprovar as contas?', 'Trocar o portão?'].map((subject, id_survey) => ({ id_survey, subject }));
  const files = [{ id_file: 7, original_name: 'Contas.pdf' }];
  const agenda = { id_agenda_meeting: 5, id_meeting: 1, name: 'Assembleia de 2019', files, surveys };
  platform.fail('GET meeting/agenda/:id', { status: 200, body: agenda });
  await open('resident', 'meeting-agenda', { agenda: { id_agenda_meeting: 5, id_meeting: 1, name: '' } });
  const rows = page.locator('meeting-agenda-page ion-item');
  await expect(rows).toHaveText(['Contas.pdf', /Aprovar as contas\?\s*2\s*1\s*Participar/, /Trocar o portão/]);
  await rows.nth(1).getByText('Aprovar as contas?').click();
  await expect(page.locator('meeting-vote-page')).toContainText('Trocar o portão?');
});

test('a conference opens at its address, and leaves no secrets on the phone', async ({ page, context, open }) => {
  await answerElsewhere(context);
  await open('resident', 'meeting');
  await enter(page);
  const [conference] = await Promise.all([
    context.waitForEvent('page'),
    page.getByRole('button', { name: 'participe ao vivo' }).click(),
  ]);
  expect(conference.url()).toBe(
    'https://conference.example.com/j/81000000001?pwd=demo&uname=32%20Ana%20Beatriz%20Souza',
  );
  const stored = await page.evaluate(async () => {
    const names = (await indexedDB.databases()).map(({ name }) => name!);
    const read = <T>(request: IDBRequest<T>) =>
      new Promise<T>((done, failed) => {
        request.onsuccess = () => done(request.result);
        request.onerror = () => failed(request.error);
      });
    const entries = names.map(async name => {
      const database = await read(indexedDB.open(name));
      const stores = [...database.objectStoreNames];
      return Promise.all(stores.map(store => read(database.transaction(store).objectStore(store).getAll())));
    });
    return JSON.stringify(await Promise.all(entries));
  });
  expect(stored).toContain('assembleia-1');
  expect(stored).not.toMatch(/demo-secret|demo-password/);
});

test("the phone's own client joins a conference", async ({ page, open }) => {
  await playPhone(
    page,
    { Zoom: ['requestPermissions', 'initialize', 'setLocale', 'joinMeeting'] },
    { answers: { getInfo: { osVersion: '14' }, requestPermissions: { bluetooth: 'denied' } } },
  );
  const joined = async () => (await asked(page, 'Zoom')).filter(([method]) => method !== 'initialize');
  await open('resident', 'meeting');
  await enter(page);
  const join = page.getByRole('button', { name: 'participe ao vivo' });
  await join.click();
  await answer(page, 'é necessário aprovar a permissão', 'Fechar');
  await reply(page, 'requestPermissions', { bluetooth: 'granted' });
  // The client need not say that the user has joined.
  await page.evaluate(() => void (phone.answers['joinMeeting'] = new Promise(() => {})));
  await join.dblclick();
  await expect(page.getByText('Autenticando...')).toBeVisible();
  const asks = ['requestPermissions', { permissions: ['bluetooth'] }];
  const meeting = { number: '81000000001', password: 'demo-password', name: '32 Ana Beatriz Souza', options: {} };
  const joins = [asks, ['setLocale', { locale: 'pt-PT' }], ['joinMeeting', meeting]];
  await expect.poll(joined).toEqual([asks, ...joins]);
  // Whoever has dropped out comes in again.
  await join.click();
  await expect.poll(joined).toEqual([asks, ...joins, ...joins]);
});

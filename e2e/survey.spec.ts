import { pollRecord } from '../platform/survey.ts';
import type { Platform } from '../platform/platform.ts';
import { answer, expect, test } from './fixtures.ts';

/** The polls of a message as the resident's app gets them. */
const polls = ({ data }: Platform, ...ids: number[]) => {
  const member = data.members.find(({ id_user }) => id_user === 1)!;
  const found = ids.map(id => data.survey.find(({ id_survey }) => id_survey === id)!);
  return { surveys: found.map(poll => pollRecord(data, poll, member)) };
};

test('residents vote in the polls of a message, and change their vote', async ({ page, open, platform }) => {
  const message = platform.data.message.find(({ polls }) => polls.includes(1))!;
  message.polls = [1, 2, 4];
  await open('resident', 'message-view', { message: { id_message: message.id_message } });
  await page.getByRole('button', { name: 'Votar' }).click();
  const [single, multiple, scheduled] = [0, 1, 2].map(i => page.locator('q-ballot').nth(i));
  const button = single!.getByRole('button', { name: 'Registrar voto' });
  await expect(button).toBeDisabled();
  // Of a single choice the last tick holds.
  await single!.getByText('Das 8h às 20h').click();
  await single!.getByText('Das 9h às 21h').click();
  platform.fail('POST survey/:id/vote', { status: 403, body: { code: 403, description: 'A votação foi encerrada.' } });
  await button.click();
  await answer(page, 'A votação foi encerrada.');
  await expect(button).toBeEnabled();
  platform.mend('POST survey/:id/vote');
  await button.dblclick();
  await expect(page.getByText('Voto registrado com sucesso')).toBeVisible();

  await single!.getByText('Das 10h às 22h').click();
  await single!.getByRole('button', { name: 'Alterar voto' }).click();
  await expect(page.getByText('Voto atualizado com sucesso')).toBeVisible();

  await multiple!.getByText('Remo').click();
  await multiple!.getByText('Esteira').click();
  // Whether it counts is not known when no answer comes: nothing says so, and nothing is sent again.
  platform.fail('POST survey/:id/vote', { status: 504 });
  await multiple!.getByRole('button', { name: 'Registrar voto' }).click();
  await answer(page, 'Não recebemos a confirmação do seu voto', 'Fechar');
  await expect(multiple!.getByRole('checkbox', { checked: true })).toHaveCount(2);
  // Whoever is voting goes on when the first poll ends.
  platform.mend('POST survey/:id/vote');
  platform.data.survey.find(({ id_survey }) => id_survey === 1)!.end = new Date().toISOString();
  await multiple!.getByRole('button', { name: 'Registrar voto' }).click();
  await expect(multiple!).toContainText('Já votado por: Ana Beatriz Souza');

  await expect(scheduled!.getByText('A enquete ainda não está liberada para votação')).toBeVisible();
  await expect(scheduled!.getByRole('button')).toHaveCount(0);
  expect(platform.sent('POST survey/:id/vote').map(({ path, body }) => [path, body])).toEqual([
    ['survey/1/vote?id_portal=1', [{ id_survey_item: 101 }]],
    ['survey/1/vote?id_portal=1', [{ id_survey_item: 101 }]],
    ['survey/1/vote?id_portal=1', [{ id_survey_item: 102 }]],
    ...Array(2).fill(['survey/2/vote?id_portal=1', [{ id_survey_item: 200 }, { id_survey_item: 202 }]]),
  ]);
});

test('the results of a poll tell who voted for what', async ({ page, open, platform }) => {
  await open('resident', 'message-vote', polls(platform, 3));
  await expect(page.getByText('Votaram: 11 (55.00%)')).toBeVisible();
  await page.getByText('18.18% Não').click();
  await expect(page.getByText('Total de votos: 2')).toBeVisible();
  await expect(page.getByText('Ricardo Barbosa - 22 - Torre Ipê')).toBeVisible();

  const [poll] = polls(platform, 3).surveys;
  await open('resident', 'message-vote', { surveys: [{ ...poll, result: null }] });
  await expect(page.getByText('O resultado ainda não foi liberado.')).toBeVisible();
});

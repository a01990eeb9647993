/*
 * Plays bookings from the calendar through the form to the guest list, and the approval and
 * cancelling by a manager. Most steps run against a platform made to misbehave: fail gives an
 * error, hold delays the answer, and lose lets the request take effect while its answer goes
 * missing. Such a state is set before the step that sends the request and lasts until mend or the
 * release. The tests then compare the screen with platform.sent and platform.data, above all to
 * see that nothing is booked, added or called free by mistake.
 */
import { answer, choose, expect, test } from './fixtures.ts';

test('a resident books the party room for a Saturday, and sees what it costs', async ({ page, open, platform }) => {
  const saturday = new Date();
  // setDate carries over the end of a month: 20 January plus 15 gives day 35, which becomes 4
  // February.
  saturday.setDate(saturday.getDate() + 15);
  // The Swedish locale writes the local day as 2026-02-04, the form used in the platform's dates.
  // toISOString would give the day in UTC, which may be another one.
  const date = saturday.toLocaleDateString('sv');
  await open('resident', 'booking');
  const room = page.locator('q-booking-resource-item', { hasText: 'Salão de festas' });
  const BUSY_DAYS = 'GET booking/:id/busyDays';
  platform.fail(BUSY_DAYS, { status: 500 });
  await room.getByRole('button', { name: 'Reservar' }).click();
  await answer(page, 'Ocorreu um erro');
  platform.mend(BUSY_DAYS);
  // The calendar keeps the months before and after the one in view beside it, so the one in view
  // is the second. The spaces keep 15 from matching inside a longer number.
  await page.locator('.calendar-month').nth(1).getByRole('button', { name: ' 15 ' }).click();
  await expect(page.getByRole('heading', { name: /em 15\// })).toBeVisible();
  // A month is asked for together with its two neighbours: three requests that failed, and three
  // more after the mend.
  await expect.poll(() => platform.sent(BUSY_DAYS).length).toBe(6);
  await page.getByRole('button', { name: 'Fechar' }).click();

  const headers = { Authorization: 'demo-token-1' };
  // The form is opened directly, without the calendar that would hand it the resource, so the
  // first one is fetched from the platform as it stands there.
  const [bookingResource] = await (await page.request.get('/v1/booking?id_portal=1', { headers })).json();
  const portal = { id_portal: 1, nomenclatures: { unit: 'Apartamento' } };
  const RESIDENTS = 'GET booking/getUnityResidents';
  platform.fail(RESIDENTS, { status: 500 });
  const form = await open('resident', 'booking-form', { bookingResource, date, portal, bookings: [] });
  // Only once the button is there has the first load surely failed; mended earlier, the request
  // might succeed and there would be nothing to retry.
  await page.getByRole('button', { name: 'Tentar novamente' }).waitFor();
  platform.mend(RESIDENTS);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  const send = page.getByRole('button', { name: 'Enviar' });
  await choose(page, 'Solicitante', 'Ana Beatriz Souza');
  // The sign < must reach the platform as typed, which the comparison of the description below
  // checks.
  await page.getByLabel('Título da reserva').fill('Festa <3');
  // Whoever can't be told what it costs may book nonetheless.
  const FEE = 'GET booking/getBookingReservationFee';
  platform.fail(FEE, { status: 500 });
  // Choosing the time is what asks for the fee, so the failure has to be set before it.
  await choose(page, 'Horário de início', '18:00 até 00:00');
  await expect(page.getByText('Não foi possível consultar a taxa.')).toBeVisible();
  await expect(send).toBeEnabled();
  platform.mend(FEE);
  // Holding the answer keeps the waiting state on the screen long enough to be checked.
  const release = platform.hold(FEE);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByRole('button', { name: 'Aguarde...' })).toBeDisabled();
  release();
  await expect(page.getByText('Taxa de reserva R$ 250,00')).toBeVisible();
  await send.click();
  // The terms are not accepted yet, so the form stops the sending itself.
  await answer(page, 'Revise o formulário');
  await page.getByRole('checkbox').click();
  // Who has been refused twice has not booked: the unit's booking from that time on is another one.
  const other = { ...platform.data.booking[0]!, start_date: `${date} 18:00`, end_date: `${date} 20:00` };
  // The foreign booking from 18:00 to 20:00 takes up part of the wanted time, 18:00 to 00:00, and
  // begins at the same moment.
  platform.data.booking.push(other);
  // The second refusal must read like the first, not 'Você já reservou este horário.', which is
  // the answer when one's own booking is found.
  for (let tries = 0; tries < 2; tries++) {
    await send.click();
    await answer(page, 'Este horário acabou de ser reservado.');
  }
  // pop removes the foreign booking only because the refused tries have added nothing behind it.
  platform.data.booking.pop();
  await send.click();
  await form.result();
  // The time ends at 00:00, which belongs to the following day: 18:00 on 4 February until 00:00 on
  // 5 February.
  const next = new Date(saturday.getTime() + 24 * 60 * 60 * 1000).toLocaleDateString('sv');
  // The first request is the one refused first. It already carries the accepted terms, so the try
  // before the checkbox never left the form. toMatchObject lets further fields pass.
  expect(platform.sent('POST booking/book')[0]!.body).toMatchObject({
    description: 'Festa <3',
    id_unit: 1106,
    requester: 1,
    terms: true,
    schedule_start: '18:00',
    schedule_end: '00:00',
    reservation_fee: 250,
    start_date: `${date} 18:00`,
    end_date: `${next} 00:00`,
  });
});

test('a day that has passed, and a change of month, leave nothing to book', async ({ page, open, platform }) => {
  // install takes over the timers too, which fastForward needs. From 23:50 the 20 minutes lead to
  // 00:10 of the next day.
  await page.clock.install({ time: new Date(new Date().setHours(23, 50)) });
  await open('resident', 'booking');
  await page.locator('q-booking-resource-item').getByRole('button', { name: 'Reservar' }).first().click();
  const calendar = page.locator('ion-datetime');
  // The list below has buttons of the same name; the last one in the document belongs to the page
  // on top.
  const book = page.getByRole('button', { name: 'Reservar' }).last();
  await expect(page.getByText('Nenhuma reserva em')).toBeVisible();
  await expect(page.locator('booking-view-page').getByText('Reservar')).toBeVisible();
  // Nothing is tapped after this, so the page has to notice midnight by itself.
  await page.clock.fastForward('00:20:00');
  await expect(page.locator('booking-view-page').getByText('Reservar')).toBeHidden();
  await expect(page.getByText('Este dia já passou')).toBeVisible();
  // The neighbours of a month are asked for with it.
  const months = () => new Set(platform.sent('GET booking/:id/busyDays').map(({ path }) => path));
  // Paths are counted, not requests, so a month loaded twice counts once. The month in view and
  // its neighbours make 3, and one step further adds a single new one.
  await expect.poll(() => months().size).toBe(3);
  await calendar.getByRole('button', { name: 'Próximo mês' }).click();
  await expect(page.getByText('Escolha um dia no calendário.')).toBeVisible();
  await expect.poll(() => months().size).toBe(4);
  await calendar.locator('.calendar-month').nth(1).getByRole('button', { name: ' 15 ' }).click();
  await expect(page.getByRole('heading', { name: /em 15\// })).toBeVisible();
  await expect(book).toBeVisible();
});

test('a day is as free as before when its form is closed again', async ({ page, open, platform }) => {
  const BUSY_DAYS = 'GET booking/:id/busyDays';
  let answered = 0;
  // Finished requests are counted, not sent ones: at 3 the first load is complete, and the failure
  // set next can only concern later requests. Number turns the boolean into 0 or 1.
  page.on('requestfinished', request => (answered += Number(request.url().includes('busyDays'))));
  await open('resident', 'booking');
  await page.locator('q-booking-resource-item').getByRole('button', { name: 'Reservar' }).first().click();
  await expect.poll(() => answered).toBe(3);
  // Nobody has to know that the month after the next one can't be loaded.
  platform.fail(BUSY_DAYS, { status: 0 });
  const calendar = page.locator('ion-datetime');
  await calendar.getByRole('button', { name: 'Próximo mês' }).click();
  await expect(page.getByText('Escolha um dia no calendário.')).toBeVisible();
  // A locator is looked up anew at each use, so this means the month in view at that moment.
  const day = (name: string) => calendar.locator('.calendar-month').nth(1).getByRole('button', { name });
  await day(' 15 ').click();
  await expect(page.getByRole('heading', { name: /em 15\// })).toBeVisible();
  const book = page.getByRole('button', { name: 'Reservar' }).last();
  const form = page.locator('booking-form-page');
  const close = async () => {
    await form.getByRole('button', { name: 'Fechar' }).click();
    // Below it a click that has to be tried again would scroll the calendar on.
    await expect(form).toHaveCount(0);
  };
  await book.click();
  await close();
  await day(' 16 ').click();
  // This is the computed value of a transparent background. Day 16 is chosen first, so that day 15
  // is no longer the selected one when its colour is read.
  await expect(day(' 15 ')).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
  // But the day shows what others have booked meanwhile.
  await book.click();
  // Mended while the form is still open, since closing it is what loads the day again.
  platform.mend(BUSY_DAYS);
  const date = new Date();
  // Month and day are set together: on 31 January, changing the month alone would give 31 February
  // and end up in March. In December the year moves on by itself.
  date.setMonth(date.getMonth() + 1, 16);
  platform.data.booking.push({ ...platform.data.booking[0]!, start_date: `${date.toLocaleDateString('sv')} 18:00` });
  await close();
  await expect(page.getByRole('heading', { name: /Uma reserva em 16\// })).toBeVisible();
});

test('a day without any time left closes its form with a tap', async ({ open, page }) => {
  // The resource has an id and a type but no times to choose from.
  const bookingResource = { id_resource: 1, reservation_type: 'fixed_time' };
  const form = await open('resident', 'booking-form', {
    bookingResource,
    date: '2026-12-30',
    portal: { id_portal: 1 },
  });
  await page.getByText('Não há horário disponível').click();
  // Closing without a booking gives no result, which tells it apart from a finished one.
  expect(await form.result()).toBeUndefined();
});

test('a day is not called free after a booking that got no answer, and is not booked twice', async ({
  page,
  open,
  platform,
}) => {
  const BOOK = 'POST booking/book';
  const requests = ['GET booking/:id', 'GET booking/:id/busyDays'];
  await open('resident', 'booking');
  const room = page.locator('q-booking-resource-item', { hasText: 'Salão de festas' });
  await room.getByRole('button', { name: 'Reservar' }).click();
  const calendar = page.locator('ion-datetime');
  await calendar.getByRole('button', { name: 'Próximo mês' }).click();
  await expect(page.getByText('Escolha um dia no calendário.')).toBeVisible();
  await calendar.locator('.calendar-month').nth(1).getByRole('button', { name: ' 20 ' }).click();
  const isFree = page.getByText('Nenhuma reserva em');
  await expect(isFree).toBeVisible();
  await page.locator('booking-view-page').getByText('Reservar').click();
  await choose(page, 'Solicitante', 'Ana Beatriz Souza');
  await choose(page, 'Horário de início', '18:00 até 00:00');
  await page.getByRole('checkbox').click();
  // The booking is made although its answer never arrives, which is why the page can only say that
  // it may have worked.
  platform.lose(BOOK);
  const send = page.getByRole('button', { name: 'Enviar' });
  await send.click();
  await answer(page, 'Pode ter dado certo mesmo assim');
  platform.mend(BOOK);
  // The same booking sent again meets the one already made, and has to be recognised as the
  // resident's own.
  await send.click();
  await answer(page, 'Você já reservou este horário.');

  // Going back from the form loads the day again, so both requests must fail before that.
  for (const request of requests) platform.fail(request, { status: 0 });
  await page.goBack();
  // The day was shown as free before the booking. When the new load fails, that earlier state must
  // not stay on the screen.
  await expect(isFree).toHaveCount(0);
  await answer(page, 'Ocorreu um erro');
  for (const request of requests) platform.mend(request);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  // Exactly one booking on the day: the lost one counts, and the repeated sending added none.
  await expect(page.getByRole('heading', { name: /Uma reserva em 20\// })).toBeVisible();
});

test('a booking has guests, those of another one to begin with', async ({ page, open, platform }) => {
  await open('resident', 'booking');
  await page.getByRole('tab', { name: 'Minhas Reservas' }).click();
  const booking = page.locator('q-booking-item', { hasText: 'Aniversário da Ana' });
  platform.fail('GET booking/:id/verifyDeadline', { status: 422, body: { code: 422, description: 'Fim.' } });
  await booking.getByRole('button', { name: 'Informar Convidados' }).click();
  // An expired deadline has a message of its own instead of the general error.
  await answer(page, 'O seu prazo para informar os convidados expirou.');
  platform.mend('GET booking/:id/verifyDeadline');

  // The guests of another booking come as new ones; a list that can't be saved can be saved again.
  platform.fail('POST booking/:id/saveGuestList', { status: 500 });
  await booking.getByRole('button', { name: 'Informar Convidados' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await page.getByRole('button', { name: 'Treino (2)' }).click();
  await page.getByRole('button', { name: 'Tentar novamente' }).waitFor();
  platform.mend('POST booking/:id/saveGuestList');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  // Guests and their companions count alike: Caio alone is 1 and Júlia with two companions is 3,
  // so 4.
  await expect(page.getByText('4 / 60')).toBeVisible();
  const { guests } = platform.sent('POST booking/:id/saveGuestList').at(-1)!.body as { guests: object[] };
  // The last request is the repeated one. toEqual would fail on an id_guest with a value, so the
  // guests must go out without the ids they had on the other list.
  expect(guests).toEqual([
    { name: 'Caio Ribeiro', number_companions: 0, phones: [{ number: '(11) 98888-1212' }], has_access_key: false },
    { name: 'Júlia Prado', number_companions: 2 },
  ]);

  await page.getByText('Caio Ribeiro').click();
  await page.getByRole('button', { name: 'Editar convidado' }).click();
  await page.getByRole('button', { name: 'Mais um acompanhante' }).click();
  await page.getByRole('button', { name: 'Enviar' }).click();
  // The companion added for Caio raises the count from 4 to 5.
  await expect(page.getByText('5 / 60')).toBeVisible();
  platform.fail('POST booking/:id/saveGuestList', { status: 500 });
  await page.getByText('Júlia Prado').click();
  await page.getByRole('button', { name: 'Excluir convidado' }).click();
  await answer(page, 'Ocorreu um erro');
  // Júlia and her companions stand for 3 of the 5. Had the failed removal been shown as done, 2
  // would be left.
  await expect(page.getByText('5 / 60')).toBeVisible();
  platform.mend('POST booking/:id/saveGuestList');

  // The booking knows that it has a list, whether or not it can be loaded after that.
  platform.fail('GET booking/mybookings', { status: 0 });
  await page.getByRole('button', { name: 'Fechar' }).click();
  // The guest list must be gone first, or it would still cover the button clicked next.
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await booking.getByRole('button', { name: 'Informar Convidados' }).click();
  await expect(page.getByText('5 / 60')).toBeVisible();

  // Of some guests only the name is known.
  const guest = { id_guest: 1, name: 'Beto', number_companions: null, phones: null, emails: null };
  const form = await open('resident', 'booking-guest', { booking: { id_booking: 304 }, guest });
  await page.getByRole('button', { name: 'Enviar' }).click();
  // Beto is sent with the id of the first guest and takes that place, while Júlia stays.
  // toMatchObject asks for arrays of equal length, so a third guest would fail.
  expect(await form.result()).toMatchObject({ guests: [{ id_guest: 1, name: 'Beto' }, { name: 'Júlia Prado' }] });
});

test('guests stay on a list to which others are added', async ({ page, open, platform }) => {
  const party = platform.data.bookingGuests[0]!;
  // This ties the guest list to the booking opened below. party is the platform's own object, so
  // the test can change the list behind the page's back and read it at the end.
  party.id_booking = 300;
  await open('resident', 'booking');
  await page.getByRole('tab', { name: 'Minhas Reservas' }).click();
  const booking = page.locator('q-booking-item', { hasText: 'Aniversário da Ana' });
  await booking.getByRole('button', { name: 'Informar Convidados' }).click();
  const list = page.locator('booking-guests-page');
  await expect(list.getByText('Caio Ribeiro')).toBeVisible();
  // Somebody is added meanwhile, on another phone.
  party.guests.push({ id_guest: 3, name: 'Rui Sales', number_companions: 0 });
  const SAVE = 'POST booking/:id/saveGuestList';
  // The page doesn't know Rui yet when it saves. Sending just the guests on the screen would
  // remove him, which the list of names at the end would show.
  for (const [i, name] of ['Davi Nunes', 'Elisa Prado'].entries()) {
    await list.getByRole('button', { name: 'Adicionar convidado' }).click();
    await page.getByLabel('Nome').fill(name);
    await page.getByRole('switch').click();
    const release = platform.hold(SAVE);
    await page.getByRole('button', { name: 'Enviar' }).click();
    // Reading the list is made to fail only after the save has left, so the failure can't hit
    // anything the page reads before saving.
    await expect.poll(() => platform.sent(SAVE)).toHaveLength(i + 1);
    // What the platform has saved is shown, whether or not it can be read again.
    platform.fail('GET booking/:id/guestlist', { status: 0 });
    release();
    await expect(list.getByText(name)).toBeVisible();
    platform.mend('GET booking/:id/guestlist');
  }
  // Nobody is added twice because the answer was lost.
  platform.fail(SAVE, { status: 0 });
  await list.getByRole('button', { name: 'Adicionar convidado' }).click();
  await page.getByLabel('Nome').fill('Gil Reis');
  await page.getByRole('switch').click();
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Ocorreu um erro');
  // Adding Gil to the data by hand makes it look as if the save had worked and only its answer was
  // lost. The next sending must find him there.
  party.guests.push({ id_guest: 9, name: 'Gil Reis', number_companions: 0 });
  platform.mend(SAVE);
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(list.getByText('Gil Reis')).toBeVisible();
  const names = ['Caio Ribeiro', 'Júlia Prado', 'Rui Sales', 'Davi Nunes', 'Elisa Prado', 'Gil Reis'];
  // toEqual compares order and length too, so a guest who is missing or listed twice fails here.
  expect(party.guests.map(({ name }) => name)).toEqual(names);

  // Nor does anybody stay whom the platform has taken out.
  platform.lose(SAVE);
  await list.getByText('Gil Reis').click();
  await page.getByRole('button', { name: 'Excluir convidado' }).click();
  await answer(page, 'Ocorreu um erro');
  // The removal took effect on the platform, so the row has to go even though an error was shown.
  await expect(list.getByText('Gil Reis')).toHaveCount(0);
});

test('a manager approves a booking, and cancels one of the day', async ({ page, open, platform }) => {
  // The platform writes it as a number, too.
  for (const booking of platform.data.booking) Object.assign(booking, { authorized: Number(booking.authorized) });
  await open('manager', 'booking');
  await page.getByRole('tab', { name: 'Minhas Reservas' }).click();
  const booking = page.locator('q-booking-item', { hasText: 'Churrasco de domingo' });
  platform.fail('POST booking/:id/moderate/true', { status: 500 });
  await booking.getByRole('button', { name: 'Em moderação' }).click();
  await answer(page, 'Tem certeza que deseja aprovar', 'Confirmar');
  // The first alert asks for consent and the second reports the failure; the button stays, so the
  // approval can be tried again.
  await answer(page, 'Ocorreu um erro');
  platform.mend('POST booking/:id/moderate/true');
  // What the platform has confirmed is shown, and nothing reads as if it had failed, when the connection is lost after it.
  platform.fail('GET booking/mybookings', { status: 0 });
  await booking.getByRole('button', { name: 'Em moderação' }).click();
  await answer(page, 'Tem certeza que deseja aprovar', 'Confirmar');
  await expect(booking).toContainText('Confirmada');
  // The retry button shows that loading the list has failed. Only after that does the absence of
  // an alert mean anything.
  await page.getByRole('button', { name: 'Tentar novamente' }).waitFor();
  await expect(page.locator('ion-alert')).toHaveCount(0);

  // Once cancelled it stays away, also where the list of last time is shown first.
  await booking.getByRole('button', { name: 'Cancelar reserva' }).click();
  await answer(page, 'Tem certeza que deseja cancelar', 'Sim');
  await expect(booking).toHaveCount(0);
  const retry = page.getByRole('button', { name: 'Tentar novamente' });
  await expect(retry).toBeVisible();
  platform.mend('GET booking/mybookings');
  await retry.click();
  // With the answer held back, the page can only show what it remembers from last time, and the
  // cancelled booking must not be in it.
  const release = platform.hold('GET booking/mybookings');
  await page.getByRole('tab', { name: 'Espaços' }).click();
  await page.getByRole('tab', { name: 'Minhas Reservas' }).click();
  // The sign of loading proves that the fresh list has not arrived when the absence is checked.
  await expect(page.getByRole('status', { name: 'Carregando' })).toBeVisible();
  await expect(booking).toHaveCount(0);
  release();
  const party = page.locator('q-booking-item', { hasText: 'Aniversário da Ana' });
  // The cancelling takes effect but its answer is lost: the error is shown, and the booking
  // disappears nonetheless.
  platform.lose('DELETE booking/:id/cancel');
  await party.getByRole('button', { name: 'Cancelar reserva' }).click();
  await answer(page, 'Tem certeza que deseja cancelar', 'Sim');
  await answer(page, 'Ocorreu um erro');
  await expect(party).toHaveCount(0);
  // Another booking is still there, so the party is missing from a list that was loaded, not from
  // an empty page.
  await expect(page.locator('q-booking-item').first()).toBeVisible();

  // A day whose bookings are not known is not called free.
  const requests = ['GET booking/:id', 'GET booking/:id/busyDays'];
  // Opening the resource sends both requests, so they must fail before the tap on 'Reservar'.
  for (const request of requests) platform.fail(request, { status: 500 });
  await page.getByRole('tab', { name: 'Espaços' }).click();
  await page
    .locator('q-booking-resource-item', { hasText: 'Churrasqueira' })
    .getByRole('button', { name: 'Reservar' })
    .click();
  await answer(page, 'Ocorreu um erro');
  await expect(page.getByText('Nenhuma reserva em')).toHaveCount(0);
  for (const request of requests) platform.mend(request);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await page.getByText('Confraternização').click();
  await page.getByRole('button', { name: 'Cancelar reserva' }).click();
  await answer(page, 'Tem certeza que deseja cancelar', 'Sim');
  // The cancelling set to lose its answer further up still does so. Here too the error is followed
  // by the true state, a day without bookings.
  await answer(page, 'Ocorreu um erro');
  await expect(page.getByText('Nenhuma reserva em')).toBeVisible();
});

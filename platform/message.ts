// The messages of a portal: lists, boxes, what users do with a message, and what waits for the management.
import { memberOf, paged, plain, refusal, type Api, type Call } from './api.ts';
import type { Administration } from './about.ts';
import { store } from './files.ts';
import { userUnits, type Member } from './members.ts';
import { attach, board, daysAgo, type Message, type Status } from './message-board.ts';
import type { Data, Platform } from './platform.ts';
import { formOf } from './task-form.ts';
import { pollRecord } from './survey.ts';
import { boxesOf, providerType, types } from './message-recipients.ts';

export const data = board;

const statuses: Record<Status, string> = {
  opened: 'Em aberto',
  in_progress: 'Em atendimento',
  waiting: 'Aguardando atendimento',
  closed: 'Concluído',
};

/**
 * A grade from 1 to 5 picks the text at grade - 1: G 3 is 'Grave'. With U 4 and T 2, record makes
 * the priority 3 * 4 * 2 = 24 and the text '24 (Grave / É urgente / Irá piorar a longo prazo)'.
 */
const scales = {
  G: ['Sem gravidade', 'Pouco grave', 'Grave', 'Muito grave', 'Extremamente grave'],
  U: ['Pode esperar', 'Pouco urgente', 'O mais rápido possível', 'É urgente', 'Precisa de ação imediata'],
  T: ['Não irá mudar', 'Irá piorar a longo prazo', 'Irá piorar', 'Irá piorar em pouco tempo', 'Irá piorar rapidamente'],
};

/** What a user may put a message off to, and the hours until then. */
const snoozes = {
  later_today: ['Mais tarde', 4],
  tomorrow: ['Amanhã', 24],
  weekend: ['Fim de semana', 72],
  next_week: ['Próxima semana', 168],
} as const;

/**
 * The pt-BR format puts a comma between date and time, which is taken out: '05/03/2030, 14:30'
 * becomes '05/03/2030 14:30'. The time is that of the zone the server runs in.
 */
const dateTime = (moment: string) =>
  new Date(moment).toLocaleString('pt-BR', { dateStyle: 'short', timeStyle: 'short' }).replace(',', '');

/**
 * A portal may lack a manager. Somebody with two posts is listed twice, which does no harm to the
 * lookups by id that use this list.
 */
const staffOf = ({ manager, boardMembers, employees, providers }: Administration) => [
  ...(manager ? [manager] : []),
  ...boardMembers,
  ...employees,
  ...providers.flatMap(({ users }) => users),
];

const isStaff = ({ role }: Member) => role !== 'resident';

/**
 * Staff and the author can read a message even while it waits for moderation. For other members it
 * has to be out of the queue, and either have no list of readers or name them. The portal is not
 * compared here: callers pass a member of the message's own portal.
 */
function mayRead({ readers, id_user, moderation }: Message, member: Member) {
  if (isStaff(member) || id_user === member.id_user) return true;
  return !moderation && (!readers || readers.includes(member.id_user));
}

/** A person of the portal, by name and picture. */
function personOf(data: Data, { id_portal }: Message, id: number) {
  // Registered users are searched first, then the staff of the message's portal. The id must be in
  // one of the two, or taking the result apart throws.
  const isMeant = ({ id_user }: { id_user: number }) => id_user === id;
  const { id_user, name, photo } = data.users.find(isMeant) ?? staffOf(data.about[id_portal]!).find(isMeant)!;
  return { id_user, name, photo };
}

/** What lists show of a message. */
function summary(message: Message, member: Member, data: Data) {
  const { id_message, id_portal, box, subject, created, files, fixed, provider, status } = message;
  // A provider's message has no entry in types. Its number comes from providerType, and the
  // provider's name serves as both title and name: provider 4 gives 24 and its name twice.
  const [id_message_type, title, name] =
    box === 'provider'
      ? [providerType(provider!.id_provider), ...Array<string>(2).fill(providerOf(data, message).name)]
      : types[box];
  return {
    id_message,
    id_portal,
    id_message_type,
    type: { code: box, title, name },
    subject,
    created,
    owner: personOf(data, message, message.id_user),
    is_owner: message.id_user === member.id_user,
    files: files.map(({ name, url, is_image }) => ({ name, url, is_image })),
    fixed: Number(fixed),
    status: { code: status, name: statuses[status] },
    surveys: message.polls.map(id =>
      pollRecord(
        data,
        data.survey.find(({ id_survey }) => id_survey === id)!,
        member,
      ),
    ),
    ...(provider && { to_gestor_portal: { portal_provider_category: { category: { title: provider.category } } } }),
  };
}

/**
 * Call it just for messages that have a provider, and one that the portal still lists: both are
 * taken for granted.
 */
function providerOf(data: Data, { id_portal, provider }: Message) {
  return data.about[id_portal]!.providers.find(({ id_provider }) => id_provider === provider!.id_provider)!;
}

/** A message whole, with what the member may do with it. */
function record(message: Message, member: Member, data: Data) {
  const { description, body, gut, id_responsible, deadline, followers, snoozed, starred, task, moderation } = message;
  const own = message.id_user === member.id_user;
  const person = (id: number) => personOf(data, message, id);
  // Order matters in this object. The parts for moderation and task are spread last, so where
  // names meet they win: a task's own deadline replaces the message's. Without gut, the priority
  // and its text stay undefined and drop out of the JSON.
  return {
    ...summary(message, member, data),
    description,
    body,
    can_edit: own || member.role === 'manager',
    can_reopen: own || member.role === 'manager',
    can_reply: Number(message.can_reply),
    is_administrator: member.role === 'manager',
    is_syndic_administrator_admin_or_portal_employee: isStaff(member),
    is_user_starred: starred.includes(member.id_user),
    snooze_datetime: snoozed[member.id_user] ?? null,
    following: { is_user_following: followers.includes(member.id_user), followers: followers.map(person) },
    extra: {
      snooze: Object.fromEntries(Object.entries(snoozes).map(([value, [name]]) => [value, { name, value }])),
    },
    priority: gut && gut.G * gut.U * gut.T,
    gut,
    priority_text:
      gut &&
      `${gut.G * gut.U * gut.T} (${(['G', 'U', 'T'] as const).map(scale => scales[scale][gut[scale] - 1]).join(' / ')})`,
    user_responsible: id_responsible ? person(id_responsible) : null,
    deadline: deadline ?? null,
    moderation_needed: !!moderation,
    is_special: !!moderation?.type,
    ...(moderation && moderationOf(message, data)),
    ...(task && taskOf(message, member, data)),
  };
}

function moderationOf({ moderation, id_user, id_portal }: Message, data: Data) {
  // An ordinary message that waits carries no type and needs just this notice. One with a type is
  // a special request and gets its details below.
  if (!moderation?.type) return { message_moderation: 'A administração ainda vai ler esta mensagem.' };
  const { documents, email, occupation, gender } = data.users.find(user => user.id_user === id_user)!;
  // The author's first unit in this portal. Without one, unit and division are undefined and the
  // rest is still sent.
  const home = userUnits(data, id_portal).find(unit => unit.id_user === id_user);
  return {
    special: { type: moderation.type },
    waiting_to_complete_registration: !!moderation.incomplete,
    ...(moderation.type === 'new_user' && {
      resident_data: {
        cpf: documents.cpf,
        rg: documents.rg,
        email,
        profession: occupation,
        gender: gender === 'F' ? 'Feminino' : 'Masculino',
        unit: home?.unit,
        division: home?.division,
        portal: data.portals.find(portal => portal.id_portal === id_portal)!.name,
      },
    }),
  };
}

function taskOf(message: Message, member: Member, data: Data) {
  // What is not named here lands in times and is spread into the top level of the answer. A field
  // added to the task is therefore sent to the app as well, unless it is taken out on this line.
  const { id_task, flow, closed, until, id_responsible, members, tags, ...times } = message.task!;
  const responsible = personOf(data, message, id_responsible);
  // The step is expected by end_deadline where there is one, and by deadline otherwise. What
  // formOf returns is spread after the times and wins where names meet.
  return {
    ...times,
    deadline_step_expected: times.end_deadline ?? times.deadline,
    is_responsible: id_responsible === member.id_user,
    ...formOf(message.task!),
    task: {
      id_task,
      flow,
      closed,
      until,
      tags,
      responsible,
      ...requesterOf(message, data),
      overdue: times.deadline_sla !== times.deadline_sla_expected,
      to: {
        all_users: false,
        selecteds: data.users
          .filter(({ id_user }) => members.includes(id_user))
          .map(({ id_user, first_name, last_name, photo }) => ({ id_user, first_name, last_name, photo })),
        providers: [],
        providers_selecteds: [{ name: providerOf(data, message).name }],
        groups_selecteds: [{ name: 'Funcionários' }],
        portal_groups_selecteds: [],
      },
      custom_fields: data.taskForm[id_task] ?? {},
    },
  };
}

/** Who has asked for a task: somebody, or somebody for a unit. */
function requesterOf(message: Message, data: Data) {
  const user = personOf(data, message, message.id_user);
  const home = userUnits(data, message.id_portal).find(({ id_user }) => id_user === user.id_user);
  // The unit is named just for flows marked client_process, and when the author has a unit in this
  // portal. In other cases the person alone is the requester.
  if (!message.task!.flow.client_process || !home) return { requesting: user };
  return { user_unit_requesting: { user, unit: { name: home.unit, division: home.division } } };
}

export function routes(api: Api, platform: Platform) {
  const { data } = platform;

  /** The message that the path names, and the member who asks. */
  function find(c: Call): [Message, Member] {
    // An id that is not a number becomes NaN, which equals no id. That, an unknown id and a
    // message the member may not read all end in the same 404, so the answer does not tell them
    // apart.
    const message = data.message.find(({ id_message }) => id_message === Number(c.req.param('id')));
    const member = message && memberOf(c, message.id_portal);
    if (!member || !mayRead(message, member)) throw refusal(404, 'Mensagem não encontrada.');
    return [message, member];
  }

  function administer(c: Call): Message {
    // A message that the member can't read gives the 404 from find first; the 403 is for those who
    // can read it but are not the manager.
    const [message, { role }] = find(c);
    if (role !== 'manager') throw refusal(403, 'Você não tem permissão para alterar esta mensagem.');
    return message;
  }

  const readable = (c: Call) => {
    const member = memberOf(c);
    const rows = data.message.filter(row => row.id_portal === member.id_portal && mayRead(row, member));
    // Queued messages are left out of the lists for everybody, even staff and the author, whom
    // mayRead lets through. The manager gets them from '/message/moderate'.
    return { member, rows: rows.filter(({ moderation }) => !moderation) };
  };

  // The inbox holds what this user has not snoozed, from all boxes. A box asked for by its code
  // ignores snoozing: a snoozed 'general' message is missing from the inbox, but shows under both
  // 'snooze' and 'general'.
  const inBox = (rows: Message[], { id_user }: Member, box = 'inbox') => {
    if (box === 'snooze') return rows.filter(({ snoozed }) => snoozed[id_user]);
    if (box === 'favorites') return rows.filter(({ starred }) => starred.includes(id_user));
    return rows.filter(row => (box === 'inbox' ? !row.snoozed[id_user] : row.box === box));
  };

  api.get('/message', c => {
    const { member, rows } = readable(c);
    // Without a subject the search text is empty, and every text includes that, so nothing is
    // filtered out. The search covers the description too, with plain applied to both sides.
    const { situation = 'all', box, subject = '' } = c.req.query();
    const found = inBox(rows, member, box).filter(
      row =>
        (situation === 'all' || row.status === situation) &&
        plain(`${row.subject} ${row.description}`).includes(plain(subject)),
    );
    return paged(
      c,
      found.map(row => summary(row, member, data)),
    );
  });
  // Stands before '/message/:id', whose pattern fits this path as well and would take 'boxes' for
  // an id. The same goes for '/message/moderate'.
  api.get('/message/boxes', c => c.json(boxesOf(data, memberOf(c))));
  api.get('/message/fixed/get-all', c => {
    const { member, rows } = readable(c);
    const fixed = inBox(rows, member, c.req.query('box')).filter(row => row.fixed);
    return c.json(fixed.map(row => summary(row, member, data)));
  });
  api.get('/message/moderate', c => {
    const member = memberOf(c);
    // Reads the messages directly, because readable drops the very ones that are wanted here.
    const waiting = data.message.filter(row => row.id_portal === member.id_portal && row.moderation);
    // An empty queue and a member who is not the manager get the same 204 without a body.
    if (member.role !== 'manager' || !waiting.length) return c.body(null, 204);
    return c.json(
      waiting.map(row => {
        const { owner, ...message } = record(row, member, data);
        const { title } = row.moderation!;
        return { ...message, owner, title, by: `Por: ${owner.name}`, photo: owner.photo };
      }),
    );
  });

  api.get('/message/:id', c => {
    const [message, member] = find(c);
    return c.json(record(message, member, data));
  });
  api.get('/message/:id/file', c => {
    const [{ files, replies }] = find(c);
    // The message's own files carry 0 as their reply. New replies are numbered from 1, so 0 does
    // not clash with one of them.
    return c.json([
      ...files.map(file => ({ ...file, id_message_reply: 0 })),
      ...replies.flatMap(({ id_message_reply, files }) => files.map(file => ({ ...file, id_message_reply }))),
    ]);
  });
  api.get('/message/:id/replies', c => {
    const [message, member] = find(c);
    // The newest come first.
    return paged(
      c,
      message.replies.toReversed().map(({ id_user, ...reply }) => ({
        ...reply,
        is_owner: id_user === member.id_user,
        user: personOf(data, message, id_user),
      })),
    );
  });
  // Finds a file already kept among the documents, so that a reply can attach it without a new
  // upload.
  const documentOf = (uuid: string) => {
    const document = data.document.documents.find(({ file }) => file.uuid === uuid);
    if (!document) throw refusal(422, 'O documento não existe mais.');
    return document.file;
  };
  api.post('/message/:id/reply', async c => {
    const [message, { id_user }] = find(c);
    if (message.status === 'closed' || !message.can_reply) throw refusal(422, 'Esta mensagem não recebe respostas.');
    const { description = '', files = [] } = await c.req.json<{
      description?: string;
      files?: ({ name: string; content: string } | { type: 'client_document'; file: { uuid: string } })[];
    }>();
    // Files alone make a reply, and so does text alone; blank text with no files does not.
    if (!description.trim() && !files.length) throw refusal(422, 'Escreva a resposta.');
    // Reply ids are unique across all messages, not within one. If the highest anywhere is 12, the
    // next is 13; the 0 in the maximum makes the first one 1.
    const ids = data.message.flatMap(({ replies }) => replies.map(({ id_message_reply }) => id_message_reply));
    // An entry with a type refers to a document; one without brings its content, which is stored
    // first. If documentOf refuses, the push below is not reached and the message gets no reply.
    const reply = {
      id_message_reply: Math.max(0, ...ids) + 1,
      id_user,
      description,
      date: daysAgo(0),
      files: files.map(file =>
        attach('type' in file ? documentOf(file.file.uuid) : store(platform, file.name, file.content)),
      ),
    };
    message.replies.push(reply);
    return c.json({ ...reply, created: reply.date, file: reply.files });
  });
  api.get('/message/:id/followers', c => {
    const [message] = find(c);
    return c.json(message.followers.map(id => personOf(data, message, id)));
  });

  /** Everybody whom a message reaches: name, picture and address. */
  const reached = (message: Message) =>
    data.members
      .filter(member => member.id_portal === message.id_portal && mayRead(message, member))
      .map(({ id_user }) => data.users.find(user => user.id_user === id_user)!);
  // Openings are worked out, not recorded, so the same pair gives the same answer each time. For
  // message 10, user 5 gives 15 % 3 = 0, not opened, and user 6 gives 16 % 3 = 1, opened. The
  // author does not count as having opened it.
  const hasOpened = ({ id_message, id_user }: Message, user: number) => user !== id_user && (id_message + user) % 3 > 0;

  api.get('/message/:id/viewers', c => {
    const message = administer(c);
    const viewers = reached(message).filter(({ id_user }) => hasOpened(message, id_user));
    return c.json(viewers.map(({ name, photo }) => ({ name, photo, opened_in: dateTime(message.created) })));
  });
  api.get('/message/:id/emails-sended', c => {
    const message = administer(c);
    // The opening time is the sending time, or empty for those who have not opened it. The two
    // filters below split the list by that, so viewed and not_viewed add up to all.
    const all = reached(message).map(({ id_user, name, email, photo }) => {
      const sended_in = dateTime(message.created);
      return { name, email, photo, sended_in, opened_in: hasOpened(message, id_user) ? sended_in : '' };
    });
    const viewed = all.filter(({ opened_in }) => opened_in);
    // With nobody reached, the percentage is 0 instead of a division by zero. Two of three give
    // 67.
    return c.json({
      total_send: all.length,
      total_viewed: viewed.length,
      percentage: all.length && Math.round((100 * viewed.length) / all.length),
      viewed,
      not_viewed: all.filter(({ opened_in }) => !opened_in),
      all,
    });
  });
  // Goes through find, not administer, so whoever can read the message can ask, and gets names and
  // pictures without addresses.
  api.get('/message/:id/delivered-to', c =>
    paged(
      c,
      reached(find(c)[0]).map(({ name, photo }) => ({ name, photo })),
    ),
  );

  // Changes the list in place, which is how the two handlers below alter the stored message.
  // Toggling 7 turns [4, 7] into [4], and toggling it again puts 7 back at the end.
  const toggle = (list: number[], id: number) => {
    const at = list.indexOf(id);
    if (at < 0) list.push(id);
    else list.splice(at, 1);
  };
  api.post('/message/:id/toggle-follow', c => {
    const [{ followers }, { id_user }] = find(c);
    toggle(followers, id_user);
    return c.json({});
  });
  api.post('/message/:id/toggle-star', c => {
    const [{ starred }, { id_user }] = find(c);
    toggle(starred, id_user);
    return c.json({});
  });
  api.post('/message/:id/toggle-fixed', c => {
    const [message, member] = find(c);
    // Wider than administer: any role but resident will do.
    if (!isStaff(member)) throw refusal(403, 'Só a administração fixa mensagens.');
    const fixed = c.req.query('fixed');
    message.fixed = fixed ? fixed === '0' : !message.fixed;
    return c.json({});
  });
  api.post('/message/:id/snooze/:until', c => {
    const [{ snoozed }, { id_user }] = find(c);
    // An unknown name falls back to the empty list, leaves hours undefined and ends in the 422.
    const [, hours] = snoozes[c.req.param('until') as keyof typeof snoozes] ?? [];
    if (!hours) throw refusal(422, 'Não é possível adiar até lá.');
    // A negative number of days ago lies ahead: 'weekend' has 72 hours, so -3 days. It is kept per
    // user, so others still find the message in their inbox, and a second snooze replaces the
    // first.
    snoozed[id_user] = daysAgo(-hours / 24);
    return c.json({});
  });
  api.delete('/message/:id/snooze', c => {
    const [{ snoozed }, { id_user }] = find(c);
    delete snoozed[id_user];
    return c.body(null, 204);
  });
  api.post('/message/:id/toggle-close/:notify', c => {
    const [message, { id_user, role }] = find(c);
    if (role !== 'manager' && id_user !== message.id_user) throw refusal(403, 'Esta mensagem não é sua.');
    // Any status but 'closed' is closed by this. Reopening gives 'opened', whatever the status was
    // before, so 'in_progress' does not come back.
    message.status = message.status === 'closed' ? 'opened' : 'closed';
    return c.json({ close_date: message.status === 'closed' ? daysAgo(0) : null });
  });

  api.post('/message/:id/gut', async c => {
    const { gut } = await c.req.json<{ gut: NonNullable<Message['gut']> }>();
    // The grades pick their texts from scales, which have nothing for 0 or 6. Within the range the
    // priority runs from 1 to 125.
    if (![gut.G, gut.U, gut.T].every(value => value >= 1 && value <= 5)) throw refusal(422, 'Escolha de 1 a 5.');
    administer(c).gut = gut;
    return c.json({ updated: true });
  });
  api.post('/message/:id/responsible/:user', c => {
    const message = administer(c);
    const id = Number(c.req.param('user'));
    // Somebody who is not on the staff of this message's portal changes nothing, and the app
    // learns it from updated being false, not from an error.
    const updated = staffOf(data.about[message.id_portal]!).some(({ id_user }) => id_user === id);
    if (updated) message.id_responsible = id;
    return c.json({ data: { updated } });
  });
  api.post('/message/:id/deadline', async c => {
    const { deadline } = await c.req.json<{ deadline: string }>();
    // When the text does not fit the pattern, the empty list leaves time undefined. The pattern
    // checks digits, not the calendar.
    const [, day, month, year, time] = /^(\d\d)\/(\d\d)\/(\d{4}) (\d\d:\d\d:00)$/.exec(deadline) ?? [];
    if (!time) throw refusal(422, 'Informe o prazo como DD/MM/AAAA HH:MM:00.');
    // Day and month change places: '05/03/2030 14:30:00' becomes '2030-03-05T14:30:00', read in
    // the server's time zone and stored in UTC. A month 13 gives an invalid date, which is not
    // later than now, so updated is false.
    const date = new Date(`${year}-${month}-${day}T${time}`);
    const updated = date.getTime() > Date.now();
    if (updated) administer(c).deadline = date.toISOString();
    return c.json({ data: { updated } });
  });

  /** Takes a message out of the queue. A refused one is gone. */
  const decide = (c: Call) => {
    const message = administer(c);
    if (!message.moderation) throw refusal(422, 'Esta mensagem já foi moderada.');
    // Its absence is what lets the message into the lists and opens it to its readers. It also
    // makes a second decision end in the 422 above.
    delete message.moderation;
    if (c.req.param('approve') === 'false') message.status = 'closed';
    return c.json({ id_message: message.id_message });
  };
  api.post('/message/:id/moderate/:approve', decide);
  api.post('/message/:id/moderate-special/:approve', decide);

  api.put('/flow/:flow/task/:task/deadline', async c => {
    const message = data.message.find(({ task }) => task?.id_task === Number(c.req.param('task')));
    // Covers a task that does not exist too: its flow is then undefined, which equals no number.
    if (message?.task?.flow.id_flow !== Number(c.req.param('flow'))) throw refusal(404, 'Tarefa não encontrada.');
    const { id_user } = memberOf(c, message.id_portal);
    // The manager has no special right here, unless the task is theirs.
    if (message.task.id_responsible !== id_user) throw refusal(403, 'Só o responsável altera o prazo da etapa.');
    const changes =
      await c.req.json<{ key: 'deadline' | 'until' | 'end_deadline' | 'duration'; value: string | null }[]>();
    // The list becomes an object by key; if a key comes twice, the last value counts.
    const { deadline, end_deadline } = Object.fromEntries(changes.map(({ key, value }) => [key, value]));
    // An end needs a start in the same request, and may equal it. The two are compared as text,
    // which follows time as long as both come in the same format with the year first.
    if (end_deadline && (!deadline || end_deadline < deadline))
      throw refusal(422, 'O término deve ser depois do início.');
    // The two keys that end in 'deadline' are stored as ISO moments in UTC; 'until' and 'duration'
    // are kept as sent. Null clears a value, and keys that were not sent stay as they are.
    for (const { key, value } of changes)
      message.task[key] = value && key.endsWith('deadline') ? new Date(value).toISOString() : value;
    return c.json({});
  });
}

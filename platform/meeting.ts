// The assemblies of a portal. They run by the clock; what the operator does by hand is `release`, also for the tests.
import { memberOf, paged, refusal, signedIn, type Api, type Call } from './api.ts';
import { paper } from './files.ts';
import type { Member } from './members.ts';
import type { Data, Platform } from './platform.ts';
import { countVotes, inHours, pollRecord, votingUnits } from './survey.ts';

/** What the operator may keep back until it is time. */
type Release = 'attachments' | 'conversation' | 'votation';

/**
 * The times are compared as text with the present moment, so they need the form that
 * `toISOString()` gives. A field added here also goes out to the clients, because `assemblyRecord`
 * spreads everything that it does not take out by name.
 */
export interface Assembly {
  id_meeting: number;
  uuid: string;
  id_portal: number;
  name: string;
  type: string;
  modality: string;
  begin: string;
  end: string;
  vote_begin: string;
  vote_end: string;
  /**
   * Without a beginning, as in assembly 4, the record carries no conference state, link or end.
   */
  conference_begin?: string;
  conference_end?: string;
  /** Has a meeting number, for the phone's own conference client. */
  conference_zoom_meeting_number?: string;
  recorded_conference_link?: string;
  recorded_conference_password?: string;
  is_fraction: boolean;
  president?: { name: string };
  secretary?: { name: string };
  /** Who has signed the attendance list. */
  attendance: number[];
  agenda: AgendaItem[];
}

/**
 * The ids have to be unique across all assemblies, not just within one agenda, since `itemOf` and
 * `release` take the first assembly whose agenda holds the id.
 */
export interface AgendaItem {
  id_agenda_meeting: number;
  subject: string;
  description?: string;
  /**
   * Titles without an extension. A file's id comes from its place in this list, so taking out a
   * title gives the later ones other ids.
   */
  files: string[];
  /** Released by hand, and whether it has been. */
  manual?: Partial<Record<Release, boolean>>;
  comments: { id_comment: number; id_user: number; text: string; date: string }[];
}

/**
 * Ids count up from `first` and the dates lie two minutes apart, from half an hour ago: three
 * texts from 1201 on get 1201, 1202 and 1203. Starting at the item's id times 100 plus 1 lets the
 * route for new comments go on with the same numbering.
 */
const comments = (first: number, ...texts: [id_user: number, text: string][]) =>
  texts.map(([id_user, text], i) => ({ id_comment: first + i, id_user, text, date: inHours(-0.5 + i / 30) }));

/**
 * Spread first in each assembly, so that what is written after it wins, as `type` and `id_portal`
 * do. The president and secretary objects are shared by all assemblies: changing one in place
 * changes it everywhere.
 */
const running = {
  id_portal: 1,
  type: 'Extraordinária',
  modality: 'Híbrida',
  is_fraction: true,
  president: { name: 'Regina Cavalcanti' },
  secretary: { name: 'Camila Rocha' },
};

/**
 * A function, so that the times count from the call and each call gives new assemblies for the
 * routes to change. They cover the states: 1 is open, 2 opens in three days, 3 is over, and 4
 * opens 0.05 hours, or three minutes, after the call.
 */
export const data = (): Assembly[] => [
  {
    ...running,
    id_meeting: 1,
    uuid: 'assembleia-1',
    name: 'Reforma da fachada e taxa extra',
    begin: inHours(-0.7),
    end: inHours(4),
    vote_begin: inHours(-0.3),
    vote_end: inHours(3),
    conference_begin: inHours(-0.5),
    conference_end: inHours(2),
    conference_zoom_meeting_number: '81000000001',
    attendance: [2, 7, 8, 9, 10, 12, 13, 15, 16, 18, 19],
    agenda: [
      {
        id_agenda_meeting: 11,
        subject: 'Leitura e aprovação da ata anterior',
        description: 'A ata está nos anexos desde 2 de junho.\nDúvidas: administracao@example.com',
        files: ['Ata da assembleia de março'],
        comments: [],
      },
      {
        id_agenda_meeting: 12,
        subject: 'Reforma da fachada',
        description:
          'Três empresas visitaram o prédio.\nCompare as propostas nos anexos ou em www.example.com/fachada e escolha uma.',
        files: ['Proposta da Construtora Horizonte', 'Proposta da Pinturas Lima', 'Laudo da fachada'],
        comments: comments(
          1201,
          [9, 'A proposta da Horizonte inclui a limpeza dos vidros?'],
          [19, 'Sim, está na página 4.'],
          [12, 'E o prazo? Em dezembro recebo muita gente em casa.'],
        ),
      },
      {
        id_agenda_meeting: 13,
        subject: 'Taxa extra para o fundo de obras',
        description: 'O valor é dividido pela fração ideal de cada apartamento.',
        files: [],
        comments: comments(1301, [16, 'Dá para pagar em mais parcelas?']),
      },
      {
        id_agenda_meeting: 14,
        subject: 'Regras para o aluguel por temporada',
        files: ['Minuta das novas regras'],
        manual: { attachments: false, conversation: false, votation: false },
        comments: [],
      },
    ],
  },
  {
    ...running,
    id_meeting: 2,
    uuid: 'assembleia-2',
    name: 'Assembleia Geral Ordinária: contas e orçamento',
    type: 'Ordinária',
    modality: 'Virtual',
    begin: inHours(72),
    end: inHours(76),
    vote_begin: inHours(73),
    vote_end: inHours(76),
    conference_begin: inHours(72),
    conference_end: inHours(75),
    attendance: [],
    agenda: [
      {
        id_agenda_meeting: 21,
        subject: 'Prestação de contas de 2025',
        description: 'O balanço completo está em anexo.',
        files: ['Balanço de 2025', 'Parecer do conselho'],
        comments: [],
      },
      { id_agenda_meeting: 22, subject: 'Orçamento de 2026', files: ['Previsão orçamentária'], comments: [] },
    ],
  },
  {
    ...running,
    id_meeting: 3,
    uuid: 'assembleia-3',
    name: 'Eleição do síndico e do conselho',
    type: 'Ordinária',
    modality: 'Virtual',
    begin: inHours(-1500),
    end: inHours(-1496),
    vote_begin: inHours(-1499),
    vote_end: inHours(-1496),
    conference_begin: inHours(-1500),
    conference_end: inHours(-1497),
    recorded_conference_link: 'https://example.com/gravacao/eleicao',
    recorded_conference_password: 'acacias#26',
    attendance: [1, 2, 7, 8, 9, 11, 12, 14, 15, 17, 20],
    agenda: [
      {
        id_agenda_meeting: 31,
        subject: 'Eleição do síndico',
        files: ['Plano de trabalho de Carlos Eduardo Ferreira'],
        comments: comments(3101, [7, 'Parabéns ao Carlos!']),
      },
      { id_agenda_meeting: 32, subject: 'Eleição do conselho', files: [], comments: [] },
    ],
  },
  {
    ...running,
    id_portal: 4,
    id_meeting: 4,
    uuid: 'assembleia-4',
    name: 'Assembleia dos cooperados',
    type: 'Ordinária',
    modality: 'Presencial',
    begin: inHours(0.05),
    end: inHours(2),
    vote_begin: inHours(0.1),
    vote_end: inHours(0.2),
    attendance: [8],
    agenda: [{ id_agenda_meeting: 41, subject: 'Distribuição das sobras', files: [], comments: [] }],
  },
];

/**
 * Moments in this form are in UTC and equally long, so their order as text is their order in time.
 * A missing or empty moment is never over.
 */
const isOver = (moment?: string) => !!moment && moment < new Date().toISOString();
/**
 * The end is asked first, because after it the beginning has passed as well. A beginning 42
 * minutes ago with an end in four hours picks index 1; without either moment it is index 0.
 */
const stateOf = <S>(begin: string | undefined, end: string | undefined, states: [S, S, S]) =>
  states[isOver(end) ? 2 : isOver(begin) ? 1 : 0];
/**
 * Worked out anew at each call and stored nowhere, so an assembly opens and closes without anybody
 * writing to it.
 */
const statusOf = ({ begin, end }: Assembly) => stateOf(begin, end, ['to_open', 'open', 'closed']);

/**
 * The id is the item's id times ten plus the position: the three files of item 12 are 120, 121 and
 * 122. An eleventh would get 130, which is the first one of item 13, so ten titles are the limit
 * for unique ids.
 */
const filesOf = ({ id_agenda_meeting, files }: AgendaItem) =>
  files.map((title, i) => ({ file: { id_file: id_agenda_meeting * 10 + i, original_name: `${title}.pdf` } }));

/** The assembly as it stands in the list, for one of the portal's members. */
function assemblyRecord(data: Data, assembly: Assembly, member: Member) {
  // The raw agenda stays out of the list, and the attendance is told only as `is_participating`.
  // The conference times are taken out to come back below together with the state and the link, or
  // not at all.
  const { attendance, agenda: _, conference_begin, conference_end, ...plainFields } = assembly;
  const status = statusOf(assembly);
  const units = votingUnits(data, member);
  // Before the beginning `can_access` is false for everybody, during the assembly a voting unit is
  // enough, and afterwards one must also have signed the attendance list. User 10 did not sign in
  // assembly 3 and so stays out of it, whatever units they have.
  return {
    ...plainFields,
    status,
    has_profile: units.length > 0,
    is_participating: attendance.includes(member.id_user),
    can_access: units.length > 0 && (status === 'open' || (status === 'closed' && attendance.includes(member.id_user))),
    show_agenda: true,
    user_units: units.map(({ division, unit }) => `${unit} - ${division}`),
    ws_min_interval: 200,
    ws_max_interval: 3000,
    ...(conference_begin && {
      conference_begin,
      conference_end,
      time_before_conference_begin: 10,
      status_conference: stateOf(conference_begin, conference_end, ['to_stream', 'streamming', 'closed']),
      conference_link: `https://conference.example.com/j/${assembly.conference_zoom_meeting_number ?? assembly.id_meeting}?pwd=demo`,
      conference_zoom_meeting_password: 'demo-password',
      conference_display_name: `${units[0]?.unit ?? ''} ${data.users.find(({ id_user }) => id_user === member.id_user)!.name}`,
      zoom_api_key: 'demo-key',
      zoom_api_secret: 'demo-secret',
    }),
  };
}

/**
 * Joins three sources: the clock through `statusOf`, the operator's releases in `manual`, and the
 * polls that point to the item. The routes and `release` both build on it, so a client gets the
 * same shape from a request and from an event.
 */
function itemRecord(data: Data, assembly: Assembly, item: AgendaItem, member: Member) {
  const { id_agenda_meeting, subject, description, manual = {}, comments } = item;
  const open = statusOf(assembly) === 'open';
  const polls = data.survey.filter(poll => poll.id_agenda_meeting === id_agenda_meeting);
  // Locked polls are left out altogether, so `can_vote`, `me_voted` and `show_result` below do not
  // count them either.
  const surveys = polls.filter(({ locked }) => !locked).map(poll => pollRecord(data, poll, member));
  // A key in `manual` says that the operator decides, and its value what was decided; without the
  // key the part counts as released. Item 14 has all three at false, so it shows no files and
  // takes no comments even while the assembly is open. `item` must be the very object from the
  // agenda, since `indexOf` would give a copy the order 0. `show_result` asks for the length
  // because `every` is true for an empty list.
  return {
    id_agenda_meeting,
    id_meeting: assembly.id_meeting,
    uuid: `pauta-${id_agenda_meeting}`,
    order: assembly.agenda.indexOf(item) + 1,
    subject,
    description,
    files: manual.attachments === false ? [] : filesOf(item),
    can_view_attachments: true,
    release_attachments_manually: 'attachments' in manual,
    released_attachments: manual.attachments ?? true,
    allow_comments: true,
    can_send_comment: open && manual.conversation !== false,
    release_conversate_manually: 'conversation' in manual,
    released_conversation: manual.conversation ?? true,
    comments_reload_interval: 0,
    comments,
    release_votation_manually: 'votation' in manual,
    released_votation: manual.votation ?? true,
    show_result: surveys.length > 0 && surveys.every(({ show_result }) => show_result),
    me_voted: surveys.some(({ me_voted }) => me_voted),
    can_vote: surveys.some(({ can_vote }) => can_vote),
    surveys,
  };
}

/** The operator releases something of an item, or takes it back, and everybody who is there hears of it. */
export function release(platform: Platform, id_agenda_meeting: number, what: Release, released = true) {
  const { data } = platform;
  // The id has to exist: for an unknown one `assembly` is undefined and the next statement throws.
  const assembly = data.meeting.find(({ agenda }) =>
    agenda.some(item => item.id_agenda_meeting === id_agenda_meeting),
  )!;
  const item = assembly.agenda.find(item => item.id_agenda_meeting === id_agenda_meeting)!;
  // The other releases are kept. An item without `manual` gets one here and from then on counts as
  // released by hand: taking back the conversation of item 12 leaves it with `{ conversation:
  // false }`.
  item.manual = { ...item.manual, [what]: released };
  // A votation is held back in two places, in `manual` and in the lock of each poll. Both have to
  // change before `itemRecord` runs below, or the event would carry the old list of polls.
  if (what === 'votation')
    for (const poll of data.survey) if (poll.id_agenda_meeting === id_agenda_meeting) poll.locked = !released;
  // What one member has done is not for all to hear: the event's polls are those of a member who has not voted.
  const listener = data.members.find(({ id_portal, id_user }) => id_portal === assembly.id_portal && id_user === 1)!;
  const { released_attachments, files, released_conversation, comments, released_votation, surveys } = itemRecord(
    data,
    assembly,
    item,
    listener,
  );
  // The event carries only the part that has changed. `me_voted` is set to false by hand, because
  // the listener may have voted.
  const news = {
    attachments: { released_attachments, files },
    conversation: { released_conversation, comments },
    votation: { released_votation, surveys: surveys.map(survey => ({ ...survey, me_voted: false })) },
  }[what];
  // Gives for example `agenda_released_votation`, and `agenda_undo_released_votation` when it is
  // taken back.
  const event = `agenda_${released ? '' : 'undo_'}released_${what}`;
  platform.publish(`meeting:${assembly.uuid}`, event, { id_agenda_meeting, ...news });
}

export function routes(api: Api, platform: Platform) {
  // Taken once, when the routes are set up. Changes inside this object reach the handlers, but
  // putting another object in `platform.data` would not.
  const { data } = platform;

  // The assembly comes first because the member is looked up in its portal: one person can have a
  // different role and other homes in each portal.
  function assemblyOf(c: Call, found: (assembly: Assembly) => boolean) {
    const assembly = data.meeting.find(found);
    if (!assembly) throw refusal(404, 'Assembleia não encontrada.');
    return { assembly, member: memberOf(c, assembly.id_portal) };
  }
  // An id that is not a number becomes NaN, which equals nothing, and so ends in the 404.
  const byId = (c: Call) => assemblyOf(c, ({ id_meeting }) => id_meeting === Number(c.req.param('id')));
  /** An item by its id, or by its uuid. */
  function itemOf(c: Call, id = Number(c.req.param('id'))) {
    // The same test finds first the assembly and then the item in it, so the second search cannot
    // come back empty.
    const isIt = (item: AgendaItem) => item.id_agenda_meeting === id;
    const { assembly, member } = assemblyOf(c, ({ agenda }) => agenda.some(isIt));
    return { assembly, member, item: assembly.agenda.find(isIt)! };
  }

  // Without `me`, as for an event that goes to many people, `me` is false in the record. President
  // and secretary are recognized by name and not by id, so the names in the assembly must be
  // written exactly as those of the users.
  function commentRecord(
    { president, secretary }: Assembly,
    { id_user, ...comment }: AgendaItem['comments'][number],
    me?: number,
  ) {
    const { name, photo } = data.users.find(user => user.id_user === id_user)!;
    return {
      ...comment,
      id_user,
      author: name,
      avatar: photo,
      me: id_user === me,
      president: name === president?.name,
      secretary: name === secretary?.name,
    };
  }

  // The records are built for all assemblies of the member's portal before `paged` gets them. The
  // agendas are not in them; those come with a single assembly.
  api.get('/meeting', c => {
    const member = memberOf(c);
    const own = data.meeting.filter(({ id_portal }) => id_portal === member.id_portal);
    return paged(
      c,
      own.map(assembly => assemblyRecord(data, assembly, member)),
    );
  });

  api.get('/meeting/agenda/:id', c => {
    const { assembly, item, member } = itemOf(c);
    return c.json(itemRecord(data, assembly, item, member));
  });
  api.get('/meeting/agenda-by-uuid/:uuid', c => {
    // `pauta-12` becomes 12. Other text gives NaN and thus the 404 of `assemblyOf`.
    const { assembly, item, member } = itemOf(c, Number(c.req.param('uuid').replace('pauta-', '')));
    return c.json(itemRecord(data, assembly, item, member));
  });
  api.get('/meeting/agenda/:id/file/:id_file', c => {
    const { item } = itemOf(c);
    // The position is needed, not the record, because `paper` takes the title from `item.files`,
    // which has the same order: file 121 is at position 1, the second proposal of item 12.
    const file = filesOf(item).findIndex(({ file }) => file.id_file === Number(c.req.param('id_file')));
    // A file that is held back answers like one that does not exist. Leaving it out of the list in
    // `itemRecord` is not enough, since its id follows from the item's.
    if (file < 0 || item.manual?.attachments === false) throw refusal(404, 'Anexo não encontrado.');
    return c.json(paper(item.files[file]!));
  });
  api.get('/meeting/agenda/:id/comments', c => {
    const { assembly, item } = itemOf(c);
    return c.json(item.comments.map(comment => commentRecord(assembly, comment, signedIn(c).id_user)));
  });
  api.post('/meeting/agenda/:id/comments', async c => {
    const { assembly, item } = itemOf(c);
    const { comment: text } = await c.req.json<{ comment: string }>();
    // The same condition as `can_send_comment` in `itemRecord`; the two must change together, or
    // the app offers a conversation that is refused here.
    if (statusOf(assembly) !== 'open' || item.manual?.conversation === false)
      throw refusal(403, 'A conversa desta pauta não está aberta.');
    // The fourth comment of item 12 gets 1204. This stays unique as long as comments are only
    // added, and there is no `await` between the counting and the push, so two requests cannot get
    // the same id.
    const id_comment = item.id_agenda_meeting * 100 + item.comments.length + 1;
    const comment = { id_comment, id_user: signedIn(c).id_user, text, date: new Date().toISOString() };
    item.comments.push(comment);
    // Who reads along on the item gets the whole comment, built without `me` because the readers
    // are different people. The assembly's channel gets just the id.
    platform.publish(
      `meeting_agenda_comment:pauta-${item.id_agenda_meeting}`,
      'comment_created',
      commentRecord(assembly, comment),
    );
    platform.publish(`meeting:${assembly.uuid}`, 'comment_created', { id_comment });
    return c.body(null, 204);
  });

  api.get('/meeting/:id', c => {
    const { assembly, member } = byId(c);
    const { agenda, attendance, id_meeting } = assembly;
    // Any text in `with_summary` asks for the summary, even `false` or `0`. The messages are
    // summed over all items: assembly 1 starts with 0 + 3 + 1 + 0 = 4.
    return c.json({
      ...assemblyRecord(data, assembly, member),
      ...(c.req.query('with_summary') && {
        summary: {
          amount_messages: agenda.reduce((sum, { comments }) => sum + comments.length, 0),
          amount_participants_attendance: attendance.length,
          amount_surveys_votes: countVotes(data, id_meeting),
        },
      }),
      agenda: agenda.map(item => itemRecord(data, assembly, item, member)),
    });
  });
  api.get('/meeting/:id/attendance', c => {
    const { attendance } = byId(c).assembly;
    // The list keeps the order of signing. Who is online follows from the position alone: the
    // second, the fifth and the eighth are offline, and so on by threes.
    const people = attendance.map((id, i) => {
      const { id_user, name, photo } = data.users.find(({ id_user }) => id_user === id)!;
      return { id_user, name, photo, is_online: i % 3 !== 1 };
    });
    return c.json(people);
  });
  api.post('/meeting/:id/attendance', c => {
    const { assembly, member } = byId(c);
    // Before the beginning nobody passes. After the end only those pass who are on the list
    // already, so a closed assembly gets no new names.
    if (!assemblyRecord(data, assembly, member).can_access)
      throw refusal(403, 'Somente o responsável principal da unidade pode participar.');
    // Signing twice answers with 204 as well, but adds no second entry and sends no second event.
    if (!assembly.attendance.includes(member.id_user)) {
      assembly.attendance.push(member.id_user);
      platform.publish(`meeting:${assembly.uuid}`, 'meeting_user_registered', { id_user: member.id_user });
    }
    return c.body(null, 204);
  });
}

// Documents and their directories.
import {
  accessReport,
  dayFirst,
  memberOf,
  moment,
  paged,
  portalOf,
  refusal,
  signedIn,
  type Api,
  type Call,
} from './api.ts';
import { paper, type FileRecord } from './files.ts';
import { userUnits, type Member } from './members.ts';
import type { Platform } from './platform.ts';

/**
 * Keeps the documents of each portal in directories and settles who may read, file, change and be
 * notified of them. Lists, downloads and the counts beside the directories rest on one reader
 * test, so a change of access level shows in all of them at once. Documents and directories are
 * two arrays made once at the start; the routes change them in place. Forms pass through one
 * reader before anything is stored, and records leave through one builder.
 */
interface Directory {
  id_document_type: number;
  id_portal: number;
  name: string;
  active: boolean;
}

/**
 * Only the list that belongs to `access_level` counts. The others may be filled, but the reader
 * test ignores them.
 */
interface Document {
  id_document: number;
  id_portal: number;
  id_document_type: number;
  name: string;
  /** The day first, or nothing. */
  document_date: string;
  created: string;
  description: string;
  access_level: Level;
  /** Who may see it, as its level says: names of profiles, the others by their ids. */
  profiles: string[];
  groups: number[];
  users: number[];
  divisions: number[];
  /** Without an address the file has been lost. */
  file: FileRecord & { size: number };
  /** Who has got the e-mail about it, and who has opened it, when. */
  notified: Record<number, string>;
  opened: Record<number, string>;
  /** How many people who have moved away since have got the e-mail too. */
  former: number;
}

/**
 * The keys are stored in documents and sent as codes, the texts are their labels. `Level` follows
 * from the keys, so a new one won't compile until `readerTest` has a test for it.
 */
const levels = {
  all: 'Todos do condomínio',
  profile: 'Perfis',
  administration: 'Administração',
  user: 'Usuários',
  division: 'Torres',
  manager: 'Somente o síndico',
};
type Level = keyof typeof levels;

/**
 * Compared as text with the `responsibility` of a member's units, so the spelling has to be the
 * same in both places.
 */
const profiles = ['Proprietário', 'Inquilino', 'Cônjuge'];
const groups = [
  { id_group: 1, name: 'Conselho fiscal' },
  { id_group: 2, name: 'Subsíndicos' },
  { id_group: 3, name: 'Funcionários' },
];

/** By the name of the directory: its documents, or the title of the one that it gets each month. */
const contents: Record<string, string | [name: string, fields?: Partial<Document>][]> = {
  'Convenção e regimento': [
    ['Convenção do condomínio', { description: 'Registrada em cartório, com as alterações de 2019.', former: 1493 }],
    ['Regimento interno'],
    ['Regras de mudança', { access_level: 'profile', profiles: ['Proprietário', 'Inquilino'] }],
    ['Regras da piscina', { document_date: '' }],
  ],
  'Atas': [
    ['Ata da assembleia ordinária'],
    ['Ata da eleição do síndico'],
    ['Ata da obra da fachada', { access_level: 'division', divisions: [12] }],
  ],
  'Contratos': [
    ['Contrato dos elevadores', { access_level: 'administration', groups: [1, 2] }],
    ['Contrato da portaria', { access_level: 'manager' }],
    ['Seguro do prédio'],
  ],
  'Plantas': [
    ['Planta da garagem', { access_level: 'user', users: [1, 6] }],
    ['Planta hidráulica', { access_level: 'division', divisions: [11] }],
    ['Planta elétrica', { file: { ...paper('Planta elétrica'), url: '', size: 2210 } }],
    ['Planta do salão de festas'],
  ],
  'Obras da fachada': [],
  'Prestação de contas': 'Balancete',
  'Extratos bancários': 'Extrato da conta corrente',
  'Fundo de reserva': 'Extrato do fundo de reserva',
  'Pareceres do conselho': 'Parecer do conselho fiscal',
  'Contas de água': 'Conta de água',
  'Contas de luz': 'Conta de luz',
  'Contas de gás': 'Conta de gás',
  'Notas fiscais': 'Notas fiscais',
  'Elevadores': 'Revisão dos elevadores',
  'Bombas e reservatórios': 'Revisão das bombas',
  'Piscina': 'Análise da água da piscina',
  'Limpeza': 'Escala da limpeza',
  'Jardins': 'Relatório do jardineiro',
  'Portaria': 'Relatório da portaria',
  'Boletins': 'Boletim aos moradores',
  'Academia': 'Revisão dos aparelhos',
  'Gerador': 'Teste do gerador',
  'Câmeras': 'Relatório das câmeras',
  'Interfone antigo': 'Revisão do interfone',
  'Administradora anterior': 'Balanço da antiga administradora',
};
/**
 * Spelled exactly like the keys of `contents`; a name that differs would leave its directory
 * active.
 */
const inactive = ['Gerador', 'Câmeras', 'Interfone antigo', 'Administradora anterior'];

/**
 * The months are made at midnight UTC. Formatted in a zone west of that, the first of a month
 * would fall into the month before.
 */
const monthName = new Intl.DateTimeFormat('pt-BR', { month: 'long', year: 'numeric', timeZone: 'UTC' });

/**
 * `fields` comes last and overrides the defaults; callers have to give a directory, since none has
 * the id 0. The size is made up from the id: 300 gives 120 + 11100 % 900 = 420.
 */
const newDocument = (id_document: number, name: string, fields: Partial<Document>): Document => ({
  id_document,
  id_portal: 1,
  id_document_type: 0,
  name,
  document_date: '',
  created: moment(0, '09:30:00'),
  description: '',
  access_level: 'all',
  profiles: [],
  groups: [],
  users: [],
  divisions: [],
  file: { ...paper(name), size: 120 + ((id_document * 37) % 900) },
  notified: {},
  opened: {},
  former: 0,
  ...fields,
});

export function data() {
  // Ids follow the position in `contents`: the first directory is 30, 'Prestação de contas' is 35.
  // The two lists below use the same positions, so a new directory in the middle shifts the ids of
  // all after it.
  const directories: Directory[] = Object.keys(contents).map((name, i) => ({
    id_document_type: 30 + i,
    id_portal: 1,
    name,
    active: !inactive.includes(name),
  }));
  const documents = Object.values(contents).flatMap((documents, i) =>
    typeof documents === 'string' ? [] : documents.map(document => ({ id_document_type: 30 + i, document })),
  );
  // The index still counts all directories, not just those with a monthly title, and so keeps
  // matching the ids above.
  const monthly = Object.values(contents).flatMap((title, i) =>
    typeof title === 'string' ? { title, id_document_type: 30 + i } : [],
  );
  const notified = Object.fromEntries([1, 6, 7, 8, 9, 10, 12].map(id => [id, moment(-3, '18:00:00')]));
  const opened = Object.fromEntries([6, 8, 9, 15].map(id => [id, moment(-2, '07:42:00')]));
  const now = new Date();
  // Goes back from last month, and `Date.UTC` carries negative months into earlier years. In March
  // 2026 the first entry is February: `next` is 1 March, one millisecond less gives 28 February as
  // the document's date, and it is created on 1 March.
  const months = Array.from({ length: 60 }, (_, i) => {
    const month = new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - 1 - i));
    const next = new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - i)).toISOString();
    const end = new Date(Date.parse(next) - 1).toISOString();
    return {
      name: monthName.format(month),
      document_date: dayFirst(end),
      created: `${next.slice(0, 8)}01T09:15:00-0300`,
    };
  });

  return {
    directories: [
      ...directories,
      { id_document_type: 70, id_portal: 2, name: 'Convenção', active: true },
      { id_document_type: 71, id_portal: 2, name: 'Obras antigas', active: false },
    ],
    /** The newest first. */
    documents: [
      ...documents.map(({ id_document_type, document: [name, fields] }, i) =>
        newDocument(300 + i, name, {
          id_document_type,
          document_date: dayFirst(moment(-20 - 9 * i)),
          created: moment(-3, '17:30:00'),
          notified: { ...notified },
          opened: { ...opened },
          ...fields,
        }),
      ),
      ...Array.from({ length: 1000 - documents.length }, (_, i) => {
        // All 20 titles get one month before the next older month begins: index 0 to 19 is last
        // month, 20 is the first title again, a month earlier. The last index, 985, needs month 49
        // of the 60. With fewer than 17 titles the months would run out.
        const { title, id_document_type } = monthly[i % monthly.length]!;
        const { name, ...dates } = months[Math.floor(i / monthly.length)]!;
        return newDocument(400 + i, `${title} de ${name}`, { id_document_type, ...dates });
      }),
      newDocument(1500, 'Convenção do edifício', { id_portal: 2, id_document_type: 70, document_date: '14/08/1998' }),
      newDocument(1501, 'Laudo da fachada', { id_portal: 2, id_document_type: 71 }),
    ],
  };
}

export function routes(api: Api, platform: Platform) {
  const { data } = platform;
  // The very arrays of the platform's data. Change them in place; a new array here would leave the
  // data behind.
  const { directories, documents } = data.document;

  // Groups come from the entry of a board member or an employee, with the board searched first.
  // Anybody else, or a portal without an entry, has none.
  const groupsOf = ({ id_user, id_portal }: Member) => {
    const { boardMembers, employees } = data.about[id_portal] ?? { boardMembers: [], employees: [] };
    const person = [...boardMembers, ...employees].find(found => found.id_user === id_user);
    return person?.groups.map(({ id_group }) => id_group) ?? [];
  };
  /** Whether the document's level is meant for the member. */
  function readerTest(member: Member) {
    // Homes and groups are looked up once per member, and the test returned below reuses them for
    // each document.
    const homes = userUnits(data, member.id_portal).filter(({ id_user }) => id_user === member.id_user);
    const ownGroups = groupsOf(member);
    // Whoever has several homes passes if one of them fits. An empty list lets nobody in.
    const tests: Record<Level, (document: Document) => boolean> = {
      all: () => true,
      profile: ({ profiles }) => homes.some(({ responsibility }) => profiles.includes(responsibility)),
      administration: ({ groups }) => groups.some(id => ownGroups.includes(id)),
      user: ({ users }) => users.includes(member.id_user),
      division: ({ divisions }) => homes.some(({ id_division }) => divisions.includes(id_division)),
      // Managers never get this far, as the test below lets them through first; for everybody else
      // the answer is no.
      manager: () => false,
    };
    return (document: Document) => member.role === 'manager' || tests[document.access_level](document);
  }
  // The portal has to be compared here: the reader test doesn't look at it and would let a manager
  // read documents of other portals.
  const seen = (member: Member) => {
    const mayRead = readerTest(member);
    return documents.filter(document => document.id_portal === member.id_portal && mayRead(document));
  };

  const managerOf = (c: Call, id_portal?: number) => {
    const member = memberOf(c, id_portal);
    if (member.role !== 'manager') throw refusal(403, 'Somente o síndico cuida dos documentos.');
    return member;
  };
  // Hidden and missing documents get the same 404. `includes` works by identity, because `seen`
  // returns the stored documents themselves.
  const find = (c: Call) => {
    const document = documents.find(({ id_document }) => id_document === Number(c.req.param('id')));
    if (!document || !seen(memberOf(c, document.id_portal)).includes(document))
      throw refusal(404, 'Este documento não existe mais.');
    return document;
  };
  // The order decides the refusal: a document that the member can't see gives 404, one that they
  // can read but not manage gives 403.
  const findManaged = (c: Call) => {
    const document = find(c);
    managerOf(c, document.id_portal);
    return document;
  };
  // Takes the id as number or text, since forms send either. The portal has to match too, so
  // nothing can be filed in another portal's directory.
  const findDirectory = (id: unknown, id_portal: number) => {
    const directory = directories.find(found => found.id_document_type === Number(id) && found.id_portal === id_portal);
    if (!directory) throw refusal(422, 'Escolha uma categoria.');
    return directory;
  };

  // One entry for each membership in the portal. Each member needs a user with the same id,
  // because later steps read its fields unchecked.
  const peopleOf = (id_portal: number) =>
    data.members
      .filter(member => member.id_portal === id_portal)
      .map(member => ({ member, user: data.users.find(({ id_user }) => id_user === member.id_user)! }));

  // Returns the function that builds a record, so that people and divisions are looked up once for
  // a whole list and not for each document.
  function recordsOf(id_portal: number, withUrl = false) {
    const people = peopleOf(id_portal);
    const { divisions, administrative } = data.portals.find(portal => portal.id_portal === id_portal)!;
    // Fields are named one by one, which keeps `notified`, `opened` and `former` out of the
    // answer. Groups, users and divisions go out with their names, and ids that match nothing are
    // dropped.
    return ({ access_level, file, ...document }: Document) => ({
      id_document: document.id_document,
      name: document.name,
      type: directories.find(({ id_document_type }) => id_document_type === document.id_document_type)?.name,
      id_document_type: document.id_document_type,
      document_date: document.document_date,
      created: document.created,
      description: document.description,
      access_level: { code: access_level, label: levels[access_level] },
      profiles: document.profiles,
      groups: groups.filter(({ id_group }) => document.groups.includes(id_group)),
      users: people
        .filter(({ user }) => document.users.includes(user.id_user))
        .map(({ user: { id_user, name, photo } }) => ({ id_user, name, photo })),
      divisions: [...divisions, ...administrative]
        .filter(({ id_division }) => document.divisions.includes(id_division))
        .map(({ id_division, name }) => ({ id_division, name })),
      who_can_access: access_level === 'manager' ? ['Síndico e administradora'] : [],
      file: {
        uuid: file.uuid,
        type: file.original_name.split('.').at(-1)!.toUpperCase(),
        size: file.size,
        ...(withUrl && { url: file.url }),
      },
    });
  }

  /** Sends the e-mail to those who may see the document: to all, or to whom it has not reached. */
  function notify(document: Document, toAll: boolean) {
    // With `toAll` those reached before are included again and get a new date; without it a
    // recorded date leaves them out. Only people who may read the document are counted either way.
    const reached = peopleOf(document.id_portal).filter(
      ({ member }) => readerTest(member)(document) && (toAll || !document.notified[member.id_user]),
    );
    for (const { member } of reached) document.notified[member.id_user] = moment(0, '12:00:00');
    return reached.length;
  }

  api.get('/document', c => {
    const member = memberOf(c);
    // A missing query becomes NaN, which like 0 means documents of all directories.
    const id = Number(c.req.query('id_document_type'));
    const rows = seen(member).filter(({ id_document_type }) => !id || id_document_type === id);
    return paged(c, rows.map(recordsOf(member.id_portal, !!c.req.query('with_file_url'))), ({ name }) => name);
  });
  // This path also fits `/document/:id`, so keep it registered before that route.
  api.get('/document/who-can-access', c => {
    managerOf(c);
    const access_levels = Object.entries(levels).map(([code, label]) => ({ code, label }));
    return c.json({ profiles, groups, access_levels });
  });
  api.get('/document/:id', c => {
    const document = find(c);
    return c.json(recordsOf(document.id_portal)(document));
  });
  api.get('/document/:id/file', c => {
    const { file, opened } = find(c);
    // Stands before the opening is noted, so that a lost file doesn't count as read.
    if (!file.url) throw refusal(404, 'O arquivo deste documento foi perdido. Peça-o ao síndico.');
    // Keeps the first opening: `??=` writes only when the user has no date yet. `opened` is the
    // stored document's own object, so the date stays.
    opened[signedIn(c).id_user] ??= moment(0, '12:00:00');
    const { url, type, original_name } = file;
    return c.json({ url, type, original_name });
  });

  interface Draft {
    name?: string;
    id_document_type?: number | string;
    access_level?: Level;
    description?: string;
    document_date?: string;
    /** Each a list, or the empty text for none. */
    profiles?: string[] | '';
    groups?: number[] | '';
    users?: number[] | '';
    divisions?: number[] | '';
    file?: string[] | '';
    to_notify?: boolean;
  }

  /** What a form says of a document. */
  function read(draft: Draft, id_portal: number) {
    // The defaults replace only what is missing; an empty name is refused like a missing one.
    const { name, access_level = 'all', description = '', document_date } = draft;
    if (!name) throw refusal(422, 'Informe o nome do documento.');
    // A date with a hyphen, such as '2026-02-14', is turned day first; one like '14/02/2026' stays
    // as it is, and a missing one becomes the empty text. `||` turns the empty text that stands
    // for no list into a real empty list.
    const fields = {
      name,
      id_document_type: findDirectory(draft.id_document_type, id_portal).id_document_type,
      access_level,
      description,
      document_date: document_date?.includes('-') ? dayFirst(document_date) : (document_date ?? ''),
      profiles: draft.profiles || [],
      groups: draft.groups || [],
      users: draft.users || [],
      divisions: draft.divisions || [],
    };
    // The type of a draft isn't checked when the JSON is read. A level without a test would make
    // the reader test fail for every member who isn't a manager.
    if (!(access_level in levels)) throw refusal(422, 'Escolha o nível de acesso.');
    return fields;
  }
  async function post(c: Call, id_portal: number) {
    managerOf(c, id_portal);
    const draft = await c.req.json<Draft>();
    // `file` lists the ids of uploads, and the first stored file among them is used. A missing
    // list or the empty text finds none and gives 422.
    const file = data.files.find(({ uuid }) => draft.file?.includes(uuid));
    if (!file) throw refusal(422, 'Envie o arquivo do documento.');
    // The content stays with the upload. Only its length goes on, in units of 1024 rounded up:
    // 2049 becomes 3.
    const { content, ...stored } = file;
    // `read` may refuse the form, and does so before anything is stored. The new id is one above
    // the highest of all portals.
    const document = newDocument(Math.max(...documents.map(({ id_document }) => id_document)) + 1, draft.name ?? '', {
      id_portal,
      file: { ...stored, size: Math.ceil(content.length / 1024) },
      ...read(draft, id_portal),
    });
    documents.unshift(document);
    // Nobody has a date yet on a new document, so it goes to all its readers.
    if (draft.to_notify) notify(document, true);
    return c.json(recordsOf(id_portal)(document));
  }
  // The two routes differ only in where the portal comes from; `post` checks for a manager in both
  // cases.
  api.post('/document', c => post(c, portalOf(c).id_portal));
  api.post('/portal/:id/document', c => post(c, Number(c.req.param('id'))));
  api.put('/document/:id/update', async c => {
    const document = findManaged(c);
    // The fields of the form are replaced as a whole: a description left out becomes empty. File,
    // creation date and the records of who was notified or opened it stay. A refused form changes
    // nothing, because `read` throws before the assignment.
    Object.assign(document, read(await c.req.json<Draft>(), document.id_portal));
    return c.json(recordsOf(document.id_portal)(document));
  });
  api.delete('/document/:id/remove', c => {
    // `findManaged` throws when there is no such document, so `indexOf` can't give -1, which would
    // remove the last one.
    documents.splice(documents.indexOf(findManaged(c)), 1);
    return c.body(null, 204);
  });
  api.post('/document/:id/communicate', async c => {
    // 1 sends to all readers again, 0 or a missing value only to those without a date.
    const count = notify(findManaged(c), !!(await c.req.json<{ sent_to_all?: number }>()).sent_to_all);
    return c.json(count ? `E-mail enviado para ${count} pessoas.` : 'Todos já receberam o e-mail.');
  });
  api.get('/document/:id/register-access', c => {
    const { id_portal, name, notified, opened, former } = findManaged(c);
    const people = peopleOf(id_portal).map(({ user: { id_user, name, email } }) => ({
      name,
      email,
      sent: notified[id_user],
      opened: opened[id_user],
    }));
    // Only the number of these people is stored, so their rows are made up here: names repeat in
    // the order of the users, and the first of every three has opened the document.
    const movedAway = Array.from({ length: former }, (_, i) => ({
      name: data.users[i % data.users.length]!.name,
      email: `antigo.morador.${i + 1}@example.com`,
      sent: '2019-03-14T10:00',
      opened: i % 3 ? undefined : '2019-03-15T08:20',
    }));
    return c.json({
      ...accessReport([...people, ...movedAway]),
      url: paper(`Envio e visualização: ${name}`).url,
    });
  });

  // Counts only documents that the member may read, so the same directory can show different
  // numbers to different people.
  const directoriesOf = (member: Member, onlyActive: boolean) => {
    const rows = seen(member);
    return directories
      .filter(({ id_portal, active }) => id_portal === member.id_portal && (active || !onlyActive))
      .map(({ id_document_type, name, active }) => ({
        id_document_type,
        name,
        active,
        count_documents: rows.filter(document => document.id_document_type === id_document_type).length,
      }));
  };
  api.get('/document-type', c => paged(c, directoriesOf(memberOf(c), !!c.req.query('active'))));
  api.get('/portal/:id/document-type', c =>
    c.json(directoriesOf(memberOf(c, Number(c.req.param('id'))), !!c.req.query('active'))),
  );
  api.post('/document-type', async c => {
    const { id_portal } = managerOf(c);
    const { id_document_type, name } = await c.req.json<{ id_document_type?: number | ''; name?: string }>();
    if (!name) throw refusal(422, 'Informe o nome da categoria.');
    // One above the highest id of all portals, 72 with the sample data. It is used only when a
    // directory is created.
    const id = Math.max(...directories.map(({ id_document_type }) => id_document_type)) + 1;
    // An id means renaming, and `findDirectory` refuses one of another portal; a missing or empty
    // id means a new directory.
    const directory = id_document_type
      ? findDirectory(id_document_type, id_portal)
      : { id_document_type: id, id_portal, name, active: true };
    // A directory that was found is already in the list, so only a new one is added.
    if (!directories.includes(directory)) directories.push(directory);
    directory.name = name;
    return c.json({ id_document_type: directory.id_document_type });
  });
  // Switches only the flag. The documents inside stay, and they remain readable in the document
  // list.
  const setActive = (c: Call, active: boolean) => {
    findDirectory(c.req.param('id'), managerOf(c).id_portal).active = active;
    return c.body(null, 204);
  };
  api.put('/document-type/:id/activate', c => setActive(c, true));
  api.delete('/document-type/:id/disable', c => setActive(c, false));
}

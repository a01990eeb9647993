// To whom a message can be written, and of which types.
import { memberOf, refusal, type Api } from './api.ts';
import { userUnits, type Member } from './members.ts';
import { attach, daysAgo, task, type Box, type Message } from './message-board.ts';
import type { Data, Platform } from './platform.ts';
import { flows, type Flow } from './task-form-flows.ts';
import { findProblems } from './task-form.ts';

/** The type of a box's messages, its title, and the name of a single one. */
export const types: Record<Exclude<Box, 'provider'>, [id_message_type: number, title: string, name: string]> = {
  warning: [7, 'Avisos oficiais', 'Aviso oficial'],
  administrative_issues: [1, 'Assuntos administrativos', 'Administração'],
  general: [2, 'Assuntos gerais', 'Assunto geral'],
  surveys: [6, 'Enquetes', 'Enquete'],
  classifieds: [3, 'Classificados', 'Classificado'],
  recommendations: [4, 'Indicações', 'Indicação'],
  lost_and_found: [5, 'Achados e perdidos', 'Achados e perdidos'],
};
/**
 * Keeps provider types clear of the fixed ones above, which run from 1 to 7: provider 4 gets 24.
 * The summary in message.ts calls it too, so a message is listed under the same type number that
 * it was sent with.
 */
export const providerType = (id_provider: number) => 20 + id_provider;

/**
 * Ids follow the position, counted from 1, so 'Barulho' is 2. A name put in the middle renumbers
 * those after it.
 */
const administrativeCategories = ['Manutenção', 'Barulho', 'Obras e mudanças', 'Segurança', 'Sugestões'].map(
  (name, i) => ({ id_message_administrative_category: i + 1, name }),
);

/**
 * A child's id is ten times its topic's plus its position from 0: 'Diarista' is 1 * 10 + 1 = 11
 * and 'Dentista' 20. An eleventh child of 'Casa' would get 20 as well, so a topic has room for
 * ten.
 */
const recommendations = [
  { id: 1, text: 'Casa', children: ['Chaveiro', 'Diarista', 'Eletricista', 'Encanador', 'Pintor'] },
  { id: 2, text: 'Saúde', children: ['Dentista', 'Fisioterapeuta', 'Pediatra', 'Veterinário'] },
  { id: 3, text: 'Bairro', children: ['Escola', 'Mercado', 'Restaurante'] },
].map(({ children, ...topic }) => ({
  ...topic,
  children: children.map((text, i) => ({ id: topic.id * 10 + i, text, children: [] })),
}));

/** What can be asked of a provider: a heading with its categories, or a category, whose task has a form or not. */
type Asked = [title: string, asked: number | Asked[] | null];
/**
 * Keyed by id_provider. A number is the id_flow whose form the task uses, and null means a task
 * without one. A provider that has no entry here gets an empty tree from categoriesOf.
 */
const asked: Record<number, Asked[]> = {
  1: [
    [
      'Vida no condomínio',
      [
        ['Mudança', 2],
        ['Reclamação de barulho', 3],
      ],
    ],
    ['Segunda via de boleto', null],
  ],
  4: [
    ['Elevador parado', 1],
    ['Manutenção preventiva', null],
  ],
};

/**
 * Sent to the app by categoriesOf, and taken back in a draft as category_provider, of which the
 * title is kept on the message.
 */
interface Category {
  id_portal_provider_portal_box: number;
  title: string;
  category: { flow: string; form: Flow['form'] | null };
}

/** What the users of a portal may ask of one of its service providers. */
function categoriesOf(id_provider: number) {
  // Filled by read as it walks the tree. Its size also numbers the next category, so an entry has
  // to be stored before the next one is read.
  const categories: Record<string, Category> = {};
  const read = ([title, of]: Asked): Category | { title: string; children: unknown[] } => {
    if (Array.isArray(of)) return { title, children: of.map(read) };
    // Headings take no number. For provider 1, 'Mudança' is 100, 'Reclamação de barulho' 101 and
    // 'Segunda via de boleto' 102. A hundredth and first category would run into the numbers of
    // provider 2.
    const id = id_provider * 100 + Object.keys(categories).length;
    // With null no flow is found, and the category goes by its own title with a null form.
    const flow = flows.find(({ id_flow }) => id_flow === of);
    const category = { flow: flow?.name ?? title, form: flow?.form ?? null };
    // The tree and the flat index hold the same object, so a category reads alike in both.
    return (categories[id] = { id_portal_provider_portal_box: id, title, category });
  };
  return { id_provider, ordened: (asked[id_provider] ?? []).map(read), categories };
}

/** What a portal's members can look at, and write. */
export function boxesOf(data: Data, { id_portal, role }: Member) {
  const providers = data.about[id_portal]!.providers;
  const box = (code: string, title: string, id_message_type?: number) => ({ code, title, id_message_type });
  const posts = [
    ...Object.entries(types).map(([code, [id, title]]) => ({
      ...box(code, title, id),
      ...(code === 'surveys' && { icon: 'podium' }),
      ...(code === 'administrative_issues' && { administrative_categories: administrativeCategories }),
    })),
    ...providers.map(({ id_provider, name }) => ({
      ...box('provider', name, providerType(id_provider)),
      provider: { id_provider },
    })),
  ];
  // Surveys stay in the menu but are left out of categories. The POST below looks its type up in
  // categories, so a draft of type 6 is refused there.
  return {
    menu: [box('inbox', 'Entrada'), box('snooze', 'Adiados'), box('favorites', 'Favoritos'), ...posts],
    categories: posts.filter(({ code }) => code !== 'surveys'),
    indication_type_categories: recommendations,
    provider_categories: providers.map(({ id_provider }) => categoriesOf(id_provider)),
    is_manager: role === 'manager',
  };
}

/** A new message as the app sends it. */
interface Draft {
  /**
   * Of these, all_users, users and portal_groups decide who reads the message. The manager,
   * providers and groups just count as somebody being addressed, as staff can read it anyway.
   */
  to: { all_users: boolean; manager: boolean } & Record<'users' | 'providers' | 'groups' | 'portal_groups', number[]>;
  id_message_type: number;
  subject: string;
  description?: string;
  /**
   * Uuids of files that are already stored. An empty string and null both count as no files.
   */
  file?: string[] | '' | null;
  can_reply?: boolean;
  id_flow?: number | '' | null;
  id_task_parent?: number | '' | null;
  category_provider?: Category | null;
  custom_form?: { id_form: number; values: Record<string, unknown> };
}

export function routes(api: Api, { data }: Platform) {
  const fileOf = (uuid: string) => {
    const file = data.files.find(stored => stored.uuid === uuid);
    if (!file) throw refusal(422, 'Um dos arquivos não chegou. Anexe-o novamente.');
    return file;
  };

  /** Who reads a message besides the staff. Undefined when everybody does. */
  function readersOf({ all_users, users, portal_groups }: Draft['to'], id_portal: number) {
    // Undefined and an empty list differ: mayRead in message.ts opens the first to everybody, and
    // the second to staff and the author alone.
    if (all_users) return undefined;
    // The portal groups are divisions, and stand for the people who have a unit in them.
    const neighbours = userUnits(data, id_portal).filter(({ id_division }) => portal_groups.includes(id_division));
    // The set drops repeats: user 5, picked by name and also living in a chosen division, is
    // listed once.
    return [...new Set([...users, ...neighbours.map(({ id_user }) => id_user)])];
  }

  /** The task that a message to a provider starts, with what was filled in. */
  function start({ id_flow, custom_form }: Draft, id_portal: number) {
    // Both ids have to match, so a form that no longer belongs to its flow is refused too.
    const flow = flows.find(found => found.id_flow === id_flow && found.form.id_form === custom_form?.id_form);
    if (!flow) throw refusal(422, 'Este formulário não existe mais.');
    const problems = findProblems(flow, custom_form!.values);
    if (problems.length) throw refusal(422, problems.join('\n'));
    // Messages without a task count as 0, so the first task gets 1. The portal must have a
    // manager, who becomes responsible for the task.
    const started = task(Math.max(...data.message.map(({ task }) => task?.id_task ?? 0)) + 1, flow.id_flow, {
      id_responsible: data.about[id_portal]!.manager!.id_user,
    });
    // Kept apart from the task, under its id, where taskOf in message.ts looks the values up
    // again.
    data.taskForm[started.id_task] = Object.fromEntries(
      Object.entries(custom_form!.values).map(([key, value]) => [key, withFiles(value)]),
    );
    return started;
  }

  function withFiles(value: unknown) {
    if (!Array.isArray(value)) return value;
    return value.map((entry: unknown) => {
      const { type, value: uuid } = (entry ?? {}) as { type?: string; value?: string };
      // Text, plain choices and null entries go through as they came. Just an entry of type 'file'
      // that has a uuid is filled out with the stored file's name, kind and url.
      if (type !== 'file' || !uuid) return entry;
      const { url, type: kind, original_name: name } = fileOf(uuid);
      return { type, value: uuid, file: { uuid, name, type: kind, url } };
    });
  }

  api.post('/message', async c => {
    const member = memberOf(c);
    const { id_portal, id_user } = member;
    const draft = await c.req.json<Draft>();
    const { to, subject, description = '', custom_form, category_provider: category, id_task_parent } = draft;
    // The lookup covers the fixed types and the providers of the member's own portal, so the type
    // of a provider from elsewhere ends in the 403.
    const type = boxesOf(data, member).categories.find(box => box.id_message_type === draft.id_message_type);
    if (!type || (type.code === 'warning' && member.role !== 'manager'))
      throw refusal(403, 'Você não pode enviar este tipo de mensagem.');
    // A filled form can stand in for the description, but not for the subject.
    if (!subject?.trim() || !(description.trim() || custom_form)) throw refusal(422, 'Escreva o assunto e a mensagem.');
    const reached = [to.users, to.providers, to.groups, to.portal_groups].some(({ length }) => length);
    if (!reached && !to.all_users && !to.manager) throw refusal(422, 'Escolha para quem a mensagem vai.');
    if (to.all_users && member.role === 'resident')
      throw refusal(403, 'Só a administração escreve para todos os usuários.');

    const provider = 'provider' in type ? type.provider : undefined;
    // Found by id_message. It lends its provider category to the new message when the draft brings
    // none; without either, the provider's name is used.
    const parent = data.message.find(({ id_message }) => id_message === id_task_parent);
    const message: Message = {
      id_message: Math.max(...data.message.map(({ id_message }) => id_message)) + 1,
      id_portal,
      box: type.code as Box,
      id_user,
      subject,
      description,
      created: daysAgo(0),
      status: 'opened',
      readers: readersOf(to, id_portal),
      files: (draft.file || []).map(uuid => attach(fileOf(uuid))),
      replies: [],
      fixed: false,
      can_reply: draft.can_reply ?? true,
      starred: [],
      followers: [id_user],
      snoozed: {},
      polls: [],
      ...(provider && {
        provider: { ...provider, category: category?.title ?? parent?.provider?.category ?? type.title },
      }),
      ...(custom_form && { task: start(draft, id_portal) }),
    };
    // Added last, and in front. A refusal from fileOf or start comes earlier, so a refused draft
    // leaves no message behind.
    data.message.unshift(message);
    return c.json({ id_message: message.id_message });
  });
}

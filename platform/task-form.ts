// Tasks: what is filled in in their forms, and the way through their steps.
import { paged, plain, refusal, signedIn, type Api, type Call } from './api.ts';
import type { Task } from './message-board.ts';
import type { Data, Platform } from './platform.ts';
import { flows, type Flow, type Node } from './task-form-flows.ts';

/** When something happens some days from now, at a full hour. */
const inDays = (days: number, hour: number) => {
  const date = new Date();
  // A day past the month's end rolls over into the next month. The hour set below is the server's
  // local one, while the result is in UTC.
  date.setDate(date.getDate() + days);
  date.setHours(hour, 0, 0, 0);
  return date.toISOString();
};

/** What is filled in so far, by `id_task`. */
export const data = (): Record<number, Record<string, unknown>> => ({
  501: {
    what: 'Elevador social da Torre Ipê',
    where: '2',
    signs: ['1'],
    details: 'A porta abre e fecha três vezes antes de seguir.',
    day: inDays(1, 0),
  },
  503: { kind: '1', start: inDays(1, 9), company: 'mudancas-27', volume: 12.5, heavy: ['1', '4'] },
  504: { tower: '11', kinds: ['2', '4'] },
});

/**
 * Parses anew at each call, so the caller gets nodes of its own and can't change the form through
 * them.
 */
const nodesOf = ({ form }: Flow) => JSON.parse(form.data) as Record<string, Node>;

/** What a message says of the form and the steps of its task. */
export function formOf({ flow, step, closed }: Task) {
  const { form, steps } = flows.find(({ id_flow }) => id_flow === flow.id_flow)!;
  // `step` counts from 0 and `id_step` from 1: a task at step 1 is in the step with id 2.
  const all = steps.map(({ name, automatic }, order) => ({
    id_step: order + 1,
    name,
    order: order + 1,
    active: true,
    option_move: automatic ? 'automation' : 'manual',
  }));
  // An open task is offered the neighbours of its step: from step 1 of the first flow, those with
  // ids 1 and 3. At either end there is just one, and a closed task has none.
  return {
    custom_form: form,
    step: all[step],
    steps_can_move_to: closed ? [] : all.filter((_, order) => Math.abs(order - step) === 1),
  };
}

/**
 * 0 and false count as filled in, so a `cost` of 0 satisfies `needs`.
 */
const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length);

/** What is wrong with a field's value. */
function problemOf({ type: { resolvedName: type }, props }: Node, value: unknown): string | undefined {
  // An empty value ends here either way, so the tests below can rely on having something to look
  // at.
  if (isEmpty(value)) return props.required ? 'Preencha este campo.' : undefined;
  const text = String(value);
  const digits = text.replace(/\D/g, '').length;
  // Fields with a `sourceType` take their choices from `sourceOf`, so drawn options don't apply to
  // them.
  const known = props.sourceType ? undefined : props.options?.map(({ key }) => key);
  // `flat` lets a single key and a list of keys go through the same test.
  if (known && ![value].flat().every(key => known.includes(key as string))) return 'Escolha uma das opções.';
  if (props.multiple && !Array.isArray(value)) return 'Este campo recebe uma lista.';
  if (type === 'EmailField' && !/^\S+@\S+\.\S+$/.test(text)) return 'Informe um e-mail válido.';
  if (type === 'DocumentField' && digits !== 11 && digits !== 14) return 'Confira os números do documento.';
  if (type === 'TelephoneField' && digits < 10) return 'Informe o telefone com DDD.';
  // The decimal sign is a point, whatever the field displays: 12.5 passes and '12,5' doesn't.
  if (/^(Currency|Number)Field$/.test(type) && !/^-?\d+(\.\d+)?$/.test(text)) return 'Informe um número.';
  if (/^Date/.test(type) && !/^\d{4}-\d\d-\d\dT[\d:]+\.\d{3}Z$/.test(text)) return 'Informe uma data.';
  if (type === 'TimePicker' && !/^\d\d:\d\d$/.test(text)) return 'Informe um horário.';
  return undefined;
}

/** What is wrong with a form as it is filled in for a new task. Nobody has to fill in what is hidden at first. */
export function findProblems(flow: Flow, values: Record<string, unknown>): string[] {
  // A field that was sent is checked wherever it stands; of the others, those that are outermost
  // and visible in the drawing. A new task of flow 1 may lack `phone`, which lies in the hidden
  // `visit`, but a `phone` of five digits is reported.
  const fields = Object.entries(nodesOf(flow)).filter(
    ([key, { parent, props }]) => key in values || (parent === 'ROOT' && props['visible']),
  );
  return fields.flatMap(([key, node]) => {
    const problem = problemOf(node, values[key]);
    return problem ? [`${node.props.label}: ${problem}`] : [];
  });
}

const refuse = (c: Call, errors: Record<string, string[]>) =>
  c.json({ code: 422, description: 'Confira os campos da tarefa.', errors }, 422);

/** The choices that the platform itself has for a field. */
function sourceOf(data: Data, key: string, id_portal: number) {
  const portal = data.portals.find(found => found.id_portal === id_portal);
  if (key === 'tower') return portal?.divisions.map(({ id_division, name }) => [String(id_division), name]);
  if (key === 'company') {
    // Eight names in six rounds make 48: 'mudancas-27' has i = 26, which is the third street in
    // round 4, so 'Mudanças Central 4'.
    const streets = ['Aurora', 'Boa Vista', 'Central', 'Dois Irmãos', 'Estrela', 'Fênix', 'Gaivota', 'Horizonte'];
    return Array.from({ length: 48 }, (_, i) => [
      `mudancas-${i + 1}`,
      `Mudanças ${streets[i % 8]} ${Math.floor(i / 8) + 1}`,
    ]);
  }
  const people = data.members.filter(member => member.id_portal === id_portal && member.role === 'resident');
  return people.map(({ id_user }) => [String(id_user), data.users.find(user => user.id_user === id_user)!.name]);
}

export function routes(api: Api, { data }: Platform) {
  // Common gate of both routes that change a task. The flow in the path must be the task's own, or
  // the task counts as not found; after that come the responsible user and the open state.
  function find(c: Call): [Task, Flow] {
    const task = data.message.find(message => message.task?.id_task === Number(c.req.param('task')))?.task;
    const flow = flows.find(({ id_flow }) => id_flow === Number(c.req.param('flow')));
    if (!task || task.flow.id_flow !== flow?.id_flow) throw refusal(404, 'Tarefa não encontrada.');
    if (task.id_responsible !== signedIn(c).id_user) throw refusal(403, 'Só o responsável altera esta tarefa.');
    if (task.closed) throw refusal(422, 'Esta tarefa já foi concluída.');
    return [task, flow];
  }

  api.get('/flow/:flow/form', c => {
    const found = flows.filter(({ id_flow }) => id_flow === Number(c.req.param('flow')));
    return c.json(found.map(({ form }) => form).filter(({ id_form }) => id_form === Number(c.req.query('id_form'))));
  });

  api.get('/flow/:flow/form/:form/field/:key/source', c => {
    const rows = (sourceOf(data, c.req.param('key'), Number(c.req.query('id_client'))) ?? []).map(([uuid, label]) => ({
      uuid,
      label: label!,
    }));
    const search = plain(c.req.query('search') ?? '');
    return paged(
      c,
      rows.filter(({ label }) => plain(label).includes(search)),
    );
  });

  api.put('/flow/:flow/task/:task/field/:key', async c => {
    const [task, flow] = find(c);
    const key = c.req.param('key');
    const node = nodesOf(flow)[key];
    if (!node) throw refusal(404, 'Este campo não existe mais no formulário.');
    // A body without `value` counts as null, which clears an optional field and is refused for a
    // required one.
    const { value = null } = await c.req.json<{ value?: unknown }>();
    const problem = problemOf(node, value);
    if (problem) return refuse(c, { [key]: [problem] });
    (data.taskForm[task.id_task] ??= {})[key] = value;
    return c.json({ value });
  });

  api.post('/flow/:flow/task/:task/move', async c => {
    const [task, { steps }] = find(c);
    const { id_step } = await c.req.json<{ id_step: number }>();
    // Back to the place in `steps`; an id of 0 gives -1, finds no step and is refused.
    const target = id_step - 1;
    if (!steps[target] || steps[target].automatic) throw refusal(422, 'A tarefa não pode ir para esta etapa.');
    // Going back asks for nothing. Going forward, the `needs` of the step being left count: from
    // 'Orçamento' to 'Execução' `cost` must be filled in, while `hours` is asked for on leaving
    // 'Execução'.
    const missing =
      target > task.step
        ? (steps[task.step]!.needs ?? []).filter(key => isEmpty(data.taskForm[task.id_task]?.[key]))
        : [];
    if (missing.length) return refuse(c, Object.fromEntries(missing.map(key => [key, ['Preencha antes de seguir.']])));
    task.step = target;
    return c.json({});
  });
}

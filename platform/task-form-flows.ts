// The workflows that managers have drawn: their forms, with rules, and their steps.

export interface Node {
  type: { resolvedName: string };
  props: Props;
  /**
   * Key of the enclosing node: 'ROOT' for the outermost fields, absent on the root itself.
   */
  parent?: string;
  nodes?: string[];
}

interface Props extends Record<string, unknown> {
  label?: string;
  required?: boolean;
  /**
   * The value must then be a list, even with a single choice.
   */
  multiple?: boolean;
  type?: string;
  options?: { key: string; value: string }[];
  sourceType?: string;
}

interface Form {
  id_form: number;
  id_flow: number;
  /**
   * JSON text of the nodes by their keys; `nodesOf` parses it again for the checks.
   */
  data: string;
  /**
   * The conditions are in the manner of JsonLogic and name a field with its form, as in
   * `form_11.where`. task-form.ts checks values against `data` alone and passes the rules on with
   * the form.
   */
  form_logic: { id_form: number; active: boolean; condition: object; then_true?: Action[]; then_false?: Action[] }[];
}

interface Action {
  type: 'show' | 'hide' | 'message';
  fields: string[];
  message_type?: 'warning' | 'success' | 'notice';
  message?: string;
}

export interface Flow {
  id_flow: number;
  name: string;
  client_process: boolean;
  /** Each with the fields that must be filled in before a task leaves it for a later one. */
  steps: { name: string; needs?: string[]; automatic?: boolean }[];
  form: Form;
}

/**
 * Shorthand for a node; `inside` holds the children of a group in the same shape, to any depth.
 */
type Drawn = [type: string, props: Props, inside?: Record<string, Drawn>];
type Rule = [condition: object, then_true?: Action[], then_false?: Action[]];

/**
 * Turns the nested drawing into the flat map that `data` holds, where `parent` and `nodes` keep
 * the nesting. Keys of all depths share that map, so a key used twice would lose its first node.
 */
function drawForm(id_form: number, id_flow: number, fields: Record<string, Drawn>, rules: Rule[]): Form {
  const nodes: Record<string, Node> = {};
  const add = (inside: Record<string, Drawn>, parent: string) => {
    for (const [key, [resolvedName, props, children = {}]] of Object.entries(inside)) {
      // Visible unless the drawing says otherwise: its props come after the default and override
      // it, as `visible: false` does for `visit`.
      const node = { type: { resolvedName }, props: { visible: true, ...props }, parent, nodes: Object.keys(children) };
      nodes[key] = node;
      add(children, key);
    }
    // The keys of this level alone, which become the root's `nodes`. The deeper calls are made for
    // what they add to the map, and their result is dropped.
    return Object.keys(inside);
  };
  nodes['ROOT'] = { type: { resolvedName: 'Container' }, props: {}, nodes: add(fields, 'ROOT') };
  return {
    id_form,
    id_flow,
    data: JSON.stringify(nodes),
    form_logic: rules.map(([condition, then_true, then_false]) => ({
      id_form,
      active: true,
      condition,
      then_true,
      then_false,
    })),
  };
}

/**
 * Keys are strings that count from '1': `options('Entrada', 'Saída')` gives '1' and '2'. Rules and
 * saved values refer to them, so a new label belongs at the end; in the middle it would shift the
 * meaning of those after it.
 */
const options = (...labels: string[]) => ({ options: labels.map((value, i) => ({ key: String(i + 1), value })) });
const show = (...fields: string[]): Action[] => [{ type: 'show', fields }];
const hide = (...fields: string[]): Action[] => [{ type: 'hide', fields }];
const say = (message_type: Action['message_type'], message: string, ...fields: string[]): Action[] => [
  { type: 'message', message_type, message, fields },
];

/**
 * The variables in the rules repeat the id 11 given first, so the two have to change together.
 * `visit` starts hidden and appears when `where` is '1', 'No apartamento'. Its `phone` is
 * required, yet a new task may leave it out, because `findProblems` asks for outermost visible
 * fields alone. Sign '3' is 'Cheiro de gás'. `idStep: 3` counts from one and so means 'Aprovação
 * do síndico'.
 */
const repair = drawForm(
  11,
  1,
  {
    intro: [
      'Text',
      { text: '<b>Conte o que aconteceu.</b>\nCom uma foto, o técnico já traz a peça certa.', fontSize: 15 },
    ],
    what: [
      'ShortTextField',
      { label: 'O que precisa de conserto?', placeholder: 'Torneira, portão, lâmpada…', required: true },
    ],
    where: [
      'RadioField',
      { label: 'Onde fica?', position: 'horizontal', required: true, ...options('No apartamento', 'Em área comum') },
    ],
    visit: [
      'Group',
      { align: 'horizontal', visible: false },
      {
        phone: ['TelephoneField', { label: 'Telefone', required: true, placeholder: '(00) 00000-0000' }],
        hour: ['TimePicker', { label: 'Melhor horário' }],
      },
    ],
    signs: [
      'CheckboxField',
      { label: 'O que você percebe?', ...options('Barulho', 'Vazamento', 'Cheiro de gás', 'Faísca ou choque') },
    ],
    details: ['LongTextField', { label: 'Detalhes', rows: 3, description: 'Desde quando? Piora em algum horário?' }],
    photos: [
      'UploadField',
      { label: 'Fotos', multiple: true, helperText: 'Uma de perto e uma de longe ajudam bastante.' },
    ],
    day: ['DatePicker', { label: 'Dia da visita' }],
    cost: ['CurrencyField', { label: 'Orçamento (R$)', labelLeft: true }],
    hours: ['QuantityHoursField', { label: 'Horas de trabalho', labelLeft: true }],
    parts: [
      'ActionButton',
      { label: 'Pedir peças', variant: 'outlined', action: 'create_subtask', idFlow: 1, idForm: 11 },
    ],
    approve: ['ActionButton', { label: 'Enviar para aprovação', color: 'primary', action: 'move_task', idStep: 3 }],
  },
  [
    [{ '==': [{ var: 'form_11.where' }, '1'] }, show('visit'), hide('visit')],
    [
      { in: ['3', { var: 'form_11.signs' }] },
      say('warning', 'Feche o registro, abra as janelas e avise a portaria.', 'signs'),
    ],
    [{ '<': [{ var: 'form_11.day' }, { today_date: [] }] }, say('notice', 'Esta data já passou.', 'day')],
    [{ '>': [{ var: 'form_11.cost' }, 1000] }, say('notice', 'Acima de R$ 1.000,00 o conselho também aprova.', 'cost')],
    [
      { starts_with: [{ toLowerCase: [{ var: 'form_11.what' }] }, 'elevador'] },
      say('notice', 'O elevador fica parado até a visita.', 'what'),
    ],
  ],
);

/**
 * `lift` appears when the volume is over 10 or something heavy is chosen: task 503 has 12.5 and
 * two items, so either would do. An empty list counts as false in JsonLogic. A `start` less than
 * two days away brings a warning, not a refusal. `company` and `helpers` draw no options, as
 * `sourceOf` supplies them by their keys.
 */
const move = drawForm(
  21,
  2,
  {
    kind: ['ListSelectionSimple', { label: 'A mudança é de', required: true, ...options('Entrada', 'Saída') }],
    start: [
      'DateTimePicker',
      { label: 'Quando começa?', required: true, helperText: 'De segunda a sábado, das 8h às 17h.' },
    ],
    company: [
      'ListSelectionSimple',
      { label: 'Transportadora', sourceType: 'quorvi', placeholder: 'Escolha uma das cadastradas' },
    ],
    document: ['DocumentField', { label: 'CPF ou CNPJ de quem faz a mudança', type: 'BOTH', required: true }],
    helpers: [
      'ListSelectionMultiple',
      {
        label: 'Quem acompanha?',
        sourceType: 'quorvi',
        multiple: true,
        placeholder: 'Escolha os moradores',
        readonly: true,
      },
    ],
    email: ['EmailField', { label: 'E-mail para o comprovante', type: 'email' }],
    volume: ['NumberField', { label: 'Volume (m³)', decimalScale: 2, decimalSeparator: ',', thousandSeparator: '.' }],
    heavy: [
      'ChecklistField',
      { label: 'Itens grandes', ...options('Geladeira', 'Piano', 'Guarda-roupa montado', 'Sofá de três lugares') },
    ],
    lift: [
      'Group',
      { visible: false },
      {
        cover: [
          'RadioField',
          { label: 'Proteção do elevador', ...options('Emprestar do condomínio', 'A transportadora traz') },
        ],
        code: ['PasswordField', { label: 'Senha da garagem de carga', placeholder: 'Quatro números' }],
      },
    ],
    contract: ['UploadField', { label: 'Contrato da transportadora', placeholder: 'Anexar contrato' }],
  },
  [
    [
      { '<': [{ var: 'form_21.start' }, { date_add: [{ now: [] }, 2, 'day'] }] },
      [
        {
          type: 'message',
          message_type: 'warning',
          message: 'Avise com dois dias de antecedência.',
          fields: ['start'],
        },
      ],
    ],
    [{ or: [{ '>': [{ var: 'form_21.volume' }, 10] }, { var: 'form_21.heavy' }] }, show('lift'), hide('lift')],
    [
      { ends_with: [{ toUpperCase: [{ var: 'form_21.email' }] }, '@EXAMPLE.COM'] },
      say('success', 'O comprovante vai para este endereço.', 'email'),
    ],
  ],
);

/**
 * Kind '2', 'Obra', shows `works`, as in task 504. `since` brings a warning when it lies ahead and
 * a notice when it is less than a week old. The notice first tests that there is a value, so an
 * empty field brings none.
 */
const noise = drawForm(
  31,
  3,
  {
    tower: ['RadioField', { label: 'De onde vem o barulho?', sourceType: 'quorvi', required: true }],
    kinds: [
      'ListSelectionMultiple',
      {
        label: 'Que barulho é?',
        multiple: true,
        required: true,
        ...options('Música alta', 'Obra', 'Passos e móveis', 'Latidos', 'Festa'),
      },
    ],
    since: ['DateTimePicker', { label: 'Desde quando?' }],
    works: ['ShortTextField', { label: 'Em que andar é a obra?', visible: false }],
    times: ['NumberField', { label: 'Quantas vezes por semana?' }],
    proof: ['UploadField', { label: 'Gravação ou foto', multiple: true }],
    anonymous: ['CheckboxField', { label: 'Identificação', ...options('Não quero que o vizinho saiba quem reclamou') }],
  },
  [
    [{ in: ['2', { var: 'form_31.kinds' }] }, show('works'), hide('works')],
    [{ '>': [{ var: 'form_31.since' }, { now_date: [] }] }, say('warning', 'Este horário ainda não chegou.', 'since')],
    [
      {
        and: [
          { var: 'form_31.since' },
          { '>': [{ var: 'form_31.since' }, { date_add: [{ today_datetime: [] }, -1, 'week'] }] },
        ],
      },
      say('notice', 'A portaria ainda tem as gravações desta semana.', 'since'),
    ],
  ],
);

/**
 * A task's `step` is a place in `steps` from 0, while clients send `id_step` from 1, so reordering
 * steps would move the tasks in them. `needs` holds keys of the flow's own form and works apart
 * from `required`: `cost` may stay empty in a new task, but going on from 'Orçamento' asks for it.
 * An automatic step can't be chosen by hand.
 */
export const flows: Flow[] = [
  {
    id_flow: 1,
    name: 'Chamado técnico',
    client_process: false,
    steps: [
      { name: 'Triagem' },
      { name: 'Orçamento', needs: ['cost'] },
      { name: 'Aprovação do síndico' },
      { name: 'Execução', needs: ['hours'] },
      { name: 'Concluído', automatic: true },
    ],
    form: repair,
  },
  {
    id_flow: 2,
    name: 'Mudança',
    client_process: true,
    steps: [{ name: 'Pedido', needs: ['start', 'document'] }, { name: 'Elevador reservado' }, { name: 'Vistoria' }],
    form: move,
  },
  {
    id_flow: 3,
    name: 'Reclamação de barulho',
    client_process: true,
    steps: [{ name: 'Recebida', needs: ['tower'] }, { name: 'Conversa com o vizinho' }, { name: 'Advertência' }],
    form: noise,
  },
];

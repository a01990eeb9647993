import type { CustomForm, CustomFormNode, CustomFormProps, FormLogicAction, FormLogicRule } from './records';
import { TaskForm, type TaskFormOptions } from './task-form';

type Fields = Record<string, [type: string, props?: CustomFormProps, inside?: Fields]>;

function draw(fields: Fields, rules: Partial<FormLogicRule>[] = []): CustomForm {
  const nodes: Record<string, CustomFormNode> = {};
  const add = (inside: Fields) => {
    for (const [key, [resolvedName, props, children]] of Object.entries(inside))
      nodes[key] = {
        type: { resolvedName },
        props: { visible: true, ...props },
        nodes: children ? add(children) : null,
      };
    return Object.keys(inside);
  };
  nodes['ROOT'] = { type: { resolvedName: 'Container' }, props: {}, nodes: add(fields) };
  const form_logic = rules.map(rule => ({ id_form: 7, active: true, condition: true, ...rule }));
  return { id_form: 7, id_flow: 3, data: JSON.stringify(nodes), form_logic };
}

const noOptions: TaskFormOptions['loadOptions'] = () => Promise.resolve({ rows: null, more: false });

function start(fields: Fields, rules?: Partial<FormLogicRule>[], options: Partial<TaskFormOptions> = {}) {
  const form = new TaskForm(draw(fields, rules), { loadOptions: noOptions, ...options });
  const field = (key: string) => form.fields.find(one => one.key === key)!;
  const shown = () => form.fields.filter(one => one.shown()).map(({ key }) => key);
  return { form, field, shown, sent: () => form.control.value.values };
}

const show = (...fields: string[]): FormLogicAction[] => [{ type: 'show', fields }];
const hide = (...fields: string[]): FormLogicAction[] => [{ type: 'hide', fields }];
const is = (key: string, value: unknown) => ({ '==': [{ var: `form_7.${key}` }, value] });

describe("a task's form", () => {
  it('lists its fields, the inner ones first, and leaves containers out', () => {
    const { form, field, shown } = start({
      box: ['Container', {}, { lost: ['ShortTextField'] }],
      group: [
        'Group',
        { visible: undefined },
        { inner: ['ShortTextField'], unset: ['ShortTextField', { visible: undefined }] },
      ],
      last: ['ShortTextField'],
    });
    expect(form.fields.map(({ key }) => key)).toEqual(['inner', 'unset', 'group', 'last']);
    expect(shown()).toEqual(['inner', 'group', 'last']);
    expect(field('inner').parent).toBe(field('group'));
  });

  it('hides with a group what lies in it: nothing there is wanted or sent, and all comes back with its value', () => {
    const inner: Fields = {
      day: ['DatePicker', { required: true }],
      deep: ['Group', {}, { note: ['ShortTextField'] }],
    };
    const { form, field, shown, sent } = start({ kind: ['ShortTextField'], group: ['Group', {}, inner] }, [
      { condition: is('kind', 'x'), then_true: hide('group'), then_false: show('group') },
    ]);
    expect(form.control.valid).toBe(false);
    field('kind').set('x');
    expect(form.control.valid).toBe(true);
    field('kind').set('');
    field('day').set('2026-05-03T03:00:00.000Z');
    field('note').set('Depois das 14h');
    const filled = { kind: 'x', day: '2026-05-03T03:00:00.000Z', note: 'Depois das 14h' };

    field('kind').set('x');
    expect(shown()).toEqual(['kind']);
    expect(sent()).toEqual({ kind: 'x' });
    field('kind').set('y');
    expect(sent()).toEqual({ ...filled, kind: 'y' });
  });

  it('follows rules that depend on what others hide or show, whatever their order', () => {
    const fields: Fields = {
      a: ['ShortTextField'],
      b: ['ShortTextField'],
      group: ['Group', { visible: false }, { inner: ['ShortTextField', { visible: false }] }],
    };
    const { field, shown } = start(fields, [
      // The field is shown only once its group is.
      { condition: is('b', 'x'), then_true: [...show('inner'), ...show('group')], then_false: hide('group') },
      { condition: is('a', 'x'), then_true: hide('b'), then_false: show('b') },
      { condition: is('a', 'x'), then_true: show('a'), then_false: hide('nowhere') },
    ]);
    field('b').set('x');
    expect(shown()).toEqual(['a', 'b', 'inner', 'group']);
    field('a').set('x');
    expect(shown()).toEqual(['a']);
    field('a').set('');
    expect(shown()).toEqual(['a', 'b', 'inner', 'group']);
  });

  it('ends also when rules contradict each other for ever', () => {
    const flip = { condition: is('a', null), then_true: show('a'), then_false: hide('a') };
    expect(() =>
      start({ a: ['ShortTextField'] }, [flip])
        .field('a')
        .set('x'),
    ).not.toThrow();
  });

  it('explains fields, hidden ones too, and leaves out rules that are off or unreadable', () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const say = (message: string): FormLogicAction[] => [
      { type: 'message', message_type: 'notice', message, fields: ['a'] },
    ];
    const { form, field } = start({ a: ['ShortTextField'] }, [
      { condition: { unheard_of: [] }, then_true: say('1'), then_false: say('2') },
      { active: false, then_true: say('3') },
      { then_true: [{ type: 'hide', fields: null as never }] },
      { condition: is('a', 'x'), then_true: [...hide('a'), ...say('4')] },
      // Without a word for the case at hand the other one holds.
      { then_false: say('5') },
    ]);
    const said = () => form.messages().map(({ message }) => message);
    expect(said()).toEqual(['5']);
    const before = form.messages();
    field('a').set('x');
    expect(said()).toEqual(['5']);
    // A long form is slow when all its fields look through their messages at each letter.
    expect(form.messages()).toBe(before);
  });

  const now = '2026-01-31T15:30:00.000Z';
  it.each<[condition: unknown, holds: boolean]>([
    [{ starts_with: [{ var: 'form_7.text' }, 'APART'] }, true],
    [{ starts_with: [{ var: 'form_7.text' }, ''] }, false],
    [{ ends_with: [{ var: 'form_7.text' }, 'Mento'] }, true],
    [{ '==': [{ toLowerCase: [{ var: 'form_7.text' }] }, 'apartamento'] }, true],
    [{ '==': [{ toUpperCase: [{ var: 'form_7.none' }] }, null] }, true],
    [{ '==': [{ now: [] }, now] }, true],
    [{ '<': [{ today_date: [] }, { now_date: [] }, { today_datetime: [] }] }, true],
    [{ '==': [{ date_add: [{ var: 'form_7.day' }, 1, 'month'] }, '2026-02-28T15:30:00.000Z'] }, true],
    [{ '==': [{ date_add: [{ now: [] }, -2, 'hours'] }, '2026-01-31T13:30:00.000Z'] }, true],
    [{ '==': [{ date_add: [{ now: [] }, 1, 'days'] }, now] }, true],
    [{ '==': [{ var: 'form_7.ticks' }, null] }, true],
    [{ '===': [{ var: 'form_7.number' }, '1234.5'] }, true],
    [{ '<': ['900', { var: 'form_7.number' }, '10000'] }, true],
    [{ '>=': ['900', { var: 'form_7.number' }] }, false],
    [{ '!=': ['1234.50', { var: 'form_7.number' }] }, false],
    [{ '==': ['0123', '123'] }, false],
    [{ '<': ['08:30', '12'] }, true],
    [{ '==': [{ '+': [{ var: 'form_7.number' }, { var: 'form_7.deleted' }] }, 1234.5] }, true],
    [{ '<=': [{ '+': ['466.60', '428.80', '104.60'] }, 1000] }, true],
    [{ '>': ['900', { min: ['900', { var: 'form_7.deleted' }, '1200'] }] }, false],
    [{ '>': [{ min: [{ var: 'form_7.deleted' }] }, 1000] }, false],
    [{ '==': [{ var: 'form_7.deleted' }, null] }, true],
    [{ in: ['7', { var: 'form_7.list' }] }, true],
  ])('knows whether %j holds', (condition, holds) => {
    vi.useFakeTimers({ now: new Date(now) });
    const stored = { text: 'Apartamento', day: now, ticks: [], number: 1234.5, deleted: '', list: [7] };
    const fields: Fields = {
      text: ['ShortTextField'],
      day: ['DateTimePicker'],
      ticks: ['CheckboxField'],
      number: ['NumberField'],
      deleted: ['CurrencyField'],
      list: ['ListSelectionMultiple', { multiple: true }],
      result: ['Text', { visible: false }],
    };
    const { field } = start(fields, [{ condition, then_true: show('result') }], { stored });
    vi.useRealTimers();
    expect(field('result').shown()).toBe(holds);
  });

  it('reads stored values in all the ways in which they are written', () => {
    const { field } = start(
      {
        day: ['DatePicker'],
        local: ['DateTimePicker'],
        time: ['TimePicker'],
        one: ['ListSelectionMultiple'],
        several: ['ListSelectionSimple'],
        list: ['ListSelection', { multiple: true }],
        zero: ['CurrencyField'],
      },
      [],
      {
        stored: {
          day: '2026-05-03',
          local: '2026-05-03 14:30:00',
          time: '14:30:00',
          one: 7,
          several: [7, 8],
          list: 'a',
          zero: 0,
        },
      },
    );
    const read = (key: string) => field(key).value();
    expect(read('day')).toBe(new Date(2026, 4, 3).toISOString());
    expect(read('local')).toBe(new Date(2026, 4, 3, 14, 30).toISOString());
    expect(['time', 'one', 'several', 'list', 'zero'].map(read)).toEqual(['14:30', '7', ['7', '8'], ['a'], '0']);
  });

  it.each<[type: string, props: CustomFormProps, inNew: boolean, inTask: boolean]>([
    ['ListSelectionSimple', { multiple: true }, true, false],
    ['ListSelectionMultiple', {}, false, true],
    ['ListSelectionMultiple', { sourceType: 'quorvi' }, false, false],
  ])('has a %s with %j take several options in a new message: %s, in a task: %s', (type, props, ...several) => {
    const saver = { save: () => Promise.resolve(), load: () => Promise.resolve({}), tell: () => {} };
    const takes = [undefined, saver].map(saver => start({ one: [type, props] }, [], { saver }).field('one').isList);
    expect(takes).toEqual(several);
  });

  it('takes its choices from the platform, and looks on for the name of what is chosen', async () => {
    const pages = [[{ uuid: 'a', label: 'Ana' }], [{ uuid: 'b', label: 'Bia' }], [{ uuid: 'c', label: 'Caio' }]];
    const loadOptions = vi.fn((_: string, page: number) =>
      Promise.resolve({ rows: pages[page - 1]!, more: page < pages.length }),
    );
    const source = { sourceType: 'quorvi', options: [{ key: 'old', value: 'Antiga' }] };
    const fields: Fields = {
      all: ['RadioField', source],
      chosen: ['ListSelectionSimple', source],
      empty: ['ListSelectionSimple', source],
    };
    const { field } = start(fields, [], { loadOptions, stored: { chosen: 'b' } });
    await vi.waitFor(() => expect(loadOptions).toHaveBeenCalledTimes(5));
    expect(loadOptions.mock.calls[0]).toEqual(['flow/3/form/7/field/all/source', 1]);
    await vi.waitFor(() =>
      expect(
        field('all')
          .options()
          .map(({ value }) => value),
      ).toEqual(['Ana', 'Bia', 'Caio']),
    );
    expect(field('chosen').options()).toContainEqual({ key: 'b', value: 'Bia' });
  });
});

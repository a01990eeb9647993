import type { CustomFormProps } from './records';
import { TaskForm } from './task-form';

/** A task with one field, and the requests that save it. */
function open(type: string, stored: unknown, props: CustomFormProps = {}) {
  const requests: { value: unknown; answer(value?: unknown): void; refuse(...errors: string[]): void }[] = [];
  const tell = vi.fn();
  /** What the platform says that it holds. */
  const held = { key: stored };
  const nodes = {
    ROOT: { nodes: ['key', 'other'] },
    key: { type: { resolvedName: type }, props: { visible: true, ...props } },
    other: { type: { resolvedName: 'ShortTextField' }, props: { visible: true } },
  };
  const form = new TaskForm(
    { id_form: 7, id_flow: 3, data: JSON.stringify(nodes) },
    {
      stored: { key: stored },
      loadOptions: () => Promise.resolve({ rows: null, more: false }),
      saver: {
        tell,
        load: () => Promise.resolve(held),
        save: (_, value) =>
          new Promise((answer, reject) => {
            const refuse = (...errors: string[]) =>
              reject({ error: { description: 'Tarefa concluída.', errors: { any: errors } } });
            requests.push({ value, answer, refuse });
          }),
      },
    },
  );
  const field = form.fields[0]!;
  const sent = () => requests.map(({ value }) => value);
  const settled = () => new Promise(resolve => setTimeout(resolve));
  return { form, field, saver: field.saver!, held, requests, sent, settled, tell };
}

describe('a field that saves itself', () => {
  it('ends as it is shown when it is changed back before the answer', async () => {
    const { field, requests, sent, settled, saver } = open('CheckboxField', null, {
      options: [{ key: 'a', value: 'A' }],
    });
    field.set(['a']);
    field.set([]);
    expect(sent()).toEqual([['a']]);
    requests[0]!.answer();
    await settled();
    expect(sent()).toEqual([['a'], null]);
    requests[1]!.answer();
    await settled();
    expect([saver.changed(), saver.saving(), saver.saved()]).toEqual([false, false, true]);
    expect(requests).toHaveLength(2);
  });

  it.each<[type: string, stored: unknown, same: unknown]>([
    ['NumberField', 1234.5, '1234.5'],
    ['DatePicker', '2026-05-03T00:00:00-03:00', '2026-05-03T03:00:00.000Z'],
    ['RadioField', 7, '7'],
    ['ListSelectionMultiple', [7], ['7']],
    ['ListSelectionSimple', [7, 8], ['7', '8']],
    ['RadioField', [7, 8], ['7', '8']],
    ['ListSelection', [], null],
    ['TelephoneField', undefined, undefined],
  ])('a %s that holds %j is not saved again as %j', async (type, stored, same) => {
    const { field, saver, sent } = open(type, stored);
    field.set(same);
    expect(await saver.commit()).toBe(true);
    expect(sent()).toEqual([]);
  });

  it('shows the last refusal until the value changes, and tells whether all is saved', async () => {
    const { form, field, saver, requests, settled, tell } = open('ShortTextField', 'a');
    field.set('b');
    expect(requests).toEqual([]);
    const settling = form.settle();
    requests[0]!.refuse('Curto demais.', 'Sem número.');
    expect(await settling).toBe(false);
    expect([saver.errors(), saver.changed(), tell.mock.calls.length]).toEqual([
      ['Curto demais.', 'Sem número.'],
      true,
      1,
    ]);

    const again = form.settle();
    await settled();
    requests[1]!.refuse('Curto.');
    expect(await again).toBe(false);
    expect(saver.errors()).toEqual(['Curto.']);
    field.set('bcd');
    expect(saver.errors()).toEqual([]);
    void saver.commit();
    await settled();
    requests[2]!.answer();
    await settled();
    expect(await form.settle()).toBe(true);
  });

  it('says why its value has not reached the platform, and can be saved once more', async () => {
    const { field, saver, requests, sent, settled } = open('RadioField', 'a');
    field.set('b');
    requests[0]!.refuse();
    await settled();
    expect([saver.failed(), saver.changed()]).toEqual(['Tarefa concluída.', true]);
    void saver.commit();
    await settled();
    requests[1]!.answer();
    await settled();
    expect([saver.failed(), saver.changed(), sent()]).toEqual(['', false, ['b', 'b']]);
  });

  it.each<[type: string, own: unknown, theirs: unknown, shown?: unknown]>([
    ['ShortTextField', 'b', 'x'],
    ['RadioField', 'b', 7, '7'],
    ['CheckboxField', ['b'], ['c']],
    ['DatePicker', '2026-05-03T03:00:00.000Z', '2026-05-04T00:00:00-03:00', '2026-05-04T03:00:00.000Z'],
    ['TimePicker', '10:00', '11:00:00', '11:00'],
  ])('shows what others have written since a %s was not saved, and gives the own back', async (...row) => {
    const [type, own, theirs, shown = theirs] = row;
    const { form, field, saver, held, requests, sent, settled } = open(type, null);
    field.set(own);
    if (field.kind === 'input') void saver.commit();
    requests[0]!.refuse();
    await settled();
    held.key = theirs;
    expect(await form.settle()).toBe(false);
    expect([field.value(), sent()]).toEqual([shown, [own]]);
    expect(await form.settle()).toBe(true);

    // Also where the form has changed meanwhile.
    const changed = open(type, theirs);
    changed.form.takeOver(form);
    changed.saver.restore(changed.saver.own()!.value);
    changed.requests[0]!.answer();
    await settled();
    expect([changed.field.value(), changed.sent(), changed.saver.own()]).toEqual([own, [own], undefined]);
  });

  it.each<[type: string, stored: unknown, sent: unknown, held: unknown]>([
    ['CurrencyField', null, '1250.50', 1250.5],
    ['CheckboxField', ['a'], [], null],
    ['ShortTextField', 'a', '', null],
  ])('takes a %s whose answer got lost for nobody else’s change', async (type, stored, value, theirs) => {
    const { form, field, saver, held, requests, settled } = open(type, stored);
    field.set(value);
    if (field.kind === 'input') void saver.commit();
    requests[0]!.refuse();
    held.key = theirs;
    await settled();
    void form.settle();
    await settled();
    requests[1]!.answer();
    await settled();
    expect([field.value(), saver.own(), saver.changed()]).toEqual([value, undefined, false]);
  });

  it('sends nothing again where a refused value is taken back', async () => {
    const { form, field, saver, requests, sent, settled } = open('TelephoneField', null);
    field.set('119');
    void saver.commit();
    requests[0]!.refuse('Telefone inválido.');
    await settled();
    field.set(undefined);
    const settling = form.settle();
    await settled();
    expect(sent()).toEqual(['119']);
    expect(await settling).toBe(true);
  });

  it('changes nothing under the fingers of a user who types on', async () => {
    const { form, field, saver, held, requests, settled } = open('ShortTextField', 'a');
    field.set('b');
    void saver.commit();
    requests[0]!.refuse();
    await settled();
    held.key = 'x';
    const retrying = saver.commit();
    field.set('bc');
    expect([await retrying, field.value()]).toEqual([false, 'bc']);
    expect([await form.settle(), field.value(), saver.own()]).toEqual([false, 'x', { value: 'bc' }]);
  });

  it('looks for what others have written also where the user has typed on, and the form has changed', async () => {
    const { form, field, saver, requests, settled } = open('ShortTextField', 'a');
    field.set('b');
    void saver.commit();
    requests[0]!.refuse('Curto.');
    await settled();
    field.set('bc');
    form.refresh({ key: 'x' });
    expect(field.value()).toBe('bc');
    const changed = open('ShortTextField', 'x');
    changed.form.takeOver(form);
    expect(await changed.form.settle()).toBe(false);
    expect([changed.field.value(), changed.saver.own(), changed.sent()]).toEqual(['x', { value: 'bc' }, []]);
  });

  it('takes over what others have changed, but not in the place of what the user is typing', () => {
    const { form, field } = open('ShortTextField', 'a');
    form.refresh({ key: 'b', other: 'c' });
    expect(field.value()).toBe('b');
    field.set('bcd');
    form.refresh({ key: 'e', other: 'f' });
    expect(form.fields.map(({ value }) => value())).toEqual(['bcd', 'f']);
  });

  it('goes back to the files that the platform holds when it refuses others', async () => {
    const file = (uuid: string) => ({ type: 'file', value: uuid, file: { uuid, name: 'foto.jpg' } });
    const { form, field, saver, held, requests, sent, settled } = open('UploadField', [file('a')]);
    field.set([file('a'), file('b')]);
    const saving = saver.commit();
    for (const nth of [0, 1]) {
      requests[nth]!.refuse();
      await settled();
    }
    expect(await saving).toBe(false);
    expect(field.value()).toEqual([file('a')]);
    expect([await form.settle(), sent().length]).toEqual([true, 2]);
    // What others have added since is seen before it is replaced.
    held.key = [file('a'), file('x')];
    field.set([file('a'), file('b')]);
    await settled();
    expect([field.value(), sent().length]).toEqual([held.key, 2]);
    // What the platform answers may say more of a file.
    field.set([]);
    requests[2]!.answer([file('c')]);
    await settled();
    expect(field.value()).toEqual([file('c')]);
    expect(requests).toHaveLength(3);
  });
});

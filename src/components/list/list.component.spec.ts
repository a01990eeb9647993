/*
 * Tests the list through a page that binds all it needs: grouping, redrawing, taps, icons, ticks
 * and the picker. `show` sets the page up, waits for it and returns the means to change its rows
 * and read its texts. The observer is replaced so that blocks further down are drawn too, and the
 * navigation by a mock that records what a picker closes with.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Nav } from '@/app/nav';
import { List, type ListConfig } from './list.component';

interface Row {
  name: string;
  floor?: number | string;
  paid?: boolean;
}

@Component({
  imports: [List],
  template: `<q-list
    [data]="rows()"
    [config]="config"
    [picker]="picker"
    [tappable]="tappable"
    (itemsAction)="tap($event)"
  />`,
})
class Page {
  readonly rows = signal<Row[] | null>(null);
  config: ListConfig<Row> = { item: { title: 'name' } };
  picker: string | undefined;
  /**
   * Paid rows cannot be tapped, rows without `paid` can.
   */
  tappable = ({ paid }: Row) => !paid;
  tap = vi.fn();
}

describe('a list', () => {
  const close = vi.fn();

  beforeEach(() => {
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(private readonly see: (entries: object[]) => void) {}
        observe(target: Element) {
          // Everything counts as in view, so deferred blocks get drawn. The report comes after
          // `observe` has returned, as in a browser, not in the middle of the call.
          queueMicrotask(() => this.see([{ isIntersecting: true, target }]));
        }
        unobserve() {}
        disconnect() {}
      },
    );
    TestBed.configureTestingModule({ providers: [{ provide: Nav, useValue: { close } }] });
  });

  async function show(rows: Row[], config: ListConfig<Row> = { item: { title: 'name' } }, picker?: string) {
    const fixture = TestBed.createComponent(Page);
    // These are plain fields, not signals, so they have to be set before the page is drawn for the
    // first time.
    Object.assign(fixture.componentInstance, { config, picker });
    fixture.componentInstance.rows.set(rows);
    const element = fixture.nativeElement as HTMLElement;
    const texts = async () => {
      await fixture.whenStable();
      // Captions and texts come in document order, which lets one array check both the grouping
      // and the order of the rows.
      return [...element.querySelectorAll('h2, .title, p')].map(({ textContent }) => textContent);
    };
    await texts();
    return { page: fixture.componentInstance, element, texts };
  }

  // In the last case 10 comes before 2 in the data, but an object lists whole-number keys in
  // ascending order. The row without a floor has no caption and is sorted to the front.
  it.each<[string, ListConfig<Row>, Row[], string[]]>([
    ['in their order', { item: { title: 'name' } }, [{ name: 'b' }, { name: 'a' }], ['b', 'a']],
    [
      'under captions of their own',
      { dividedBy: 'floor', dividedByLabel: 'floor', item: { title: 'name' } },
      [
        { name: 'a', floor: 'Térreo' },
        { name: 'b', floor: 'Cobertura' },
        { name: 'c', floor: 'Térreo' },
      ],
      ['Térreo', 'a', 'c', 'Cobertura', 'b'],
    ],
    [
      'under the field and its value, numbers first',
      { dividedBy: 'floor', item: { title: 'name' } },
      [{ name: 'a' }, { name: 'b', floor: 10 }, { name: 'c', floor: 2 }],
      ['a', 'floor: 2', 'c', 'floor: 10', 'b'],
    ],
  ])('gathers the rows %s', async (_, config, rows, shown) => {
    expect(await (await show(rows, config)).texts()).toEqual(shown);
  });

  it('shows texts as they are written', async () => {
    // Were these parsed as HTML, the tags would vanish from the text and `&amp;` would turn into
    // `&`.
    const names = ['Ana <b>Souza</b><img src=x onerror=alert(1)>', '1 <2 & a<b and c>d', 'Pão &amp; Cia'];
    const rows = names.map(name => ({ name }));
    expect(await (await show(rows)).texts()).toEqual(names);
  });

  it('draws its rows again when what their functions read changes', async () => {
    const unit = signal('304');
    const rows = [{ name: 'Ana', paid: false }];
    const { texts, page } = await show(rows, {
      item: { title: row => `${row.name}, ${unit()}`, subtitle: row => (row.paid ? 'Pago' : '') },
    });
    unit.set('305');
    // The empty subtitle makes no line, so only the title is found.
    expect(await texts()).toEqual(['Ana, 305']);
    // A new object takes the same place: the row component stays and gets it as its input.
    page.rows.set([{ name: 'Ana', paid: true }]);
    expect(await texts()).toEqual(['Ana, 305', 'Pago']);
  });

  it('leaves its rows alone when others join them', async () => {
    const title = vi.fn(({ name }: Row) => name);
    const rows = [{ name: 'a' }, { name: 'b' }];
    const { texts, page } = await show(rows, { item: { title } });
    // Forgets the calls of the first drawing, so that only those caused by the new row count.
    title.mockClear();
    page.rows.set([...rows, { name: 'c' }]);
    expect(await texts()).toEqual(['a', 'b', 'c']);
    // The first two rows are the same objects in the same places, so their inputs do not change
    // and their layout is not computed again.
    expect(title.mock.calls).toEqual([[{ name: 'c' }]]);
  });

  it('has each row stay in its place on the page when others join the groups above', async () => {
    const rows = [{ name: 'a', floor: 'Térreo' }, ...['b', 'c'].map(name => ({ name, floor: 'Cobertura' }))];
    const { element, page, texts } = await show(rows, { dividedBy: 'floor', item: { title: 'name' } });
    const find = (name: string) =>
      [...element.querySelectorAll('q-list-row')].find(row => row.textContent.trim() === name);
    const before = find('c');
    // The upper group grows from 1 row to 10 and now fills two blocks, of 8 and 2. The lower
    // group's block would no longer be among the first 8 rows, but its key is remembered from the
    // first drawing, so it does not fall back to a placeholder.
    page.rows.set([...rows, ...Array.from({ length: 9 }, (_, i) => ({ name: `${i}`, floor: 'Térreo' }))]);
    await texts();
    // Row '8' is the tenth of its group and sits in the second block, which is drawn only once it
    // is seen.
    expect(find('8')).toBeDefined();
    // `toBe` compares the elements themselves: a row drawn anew would have the same text but fail.
    expect(find('c')).toBe(before);
    const entries = element.querySelectorAll('[role=list] > *');
    // A list may hold nothing but list items, and that includes the captions.
    expect([...entries].filter(({ role }) => role !== 'listitem')).toEqual([]);
  });

  it('says which row was tapped, and on which icon', async () => {
    const row = { name: 'Ana' };
    const { element, page } = await show([row], {
      item: {
        title: 'name',
        iconExtra: 'mail',
        iconExtraLabel: 'Escrever',
        // `true` only says that there is an icon. The class 'barcode' is no colour, so it names
        // it.
        iconRight: () => true,
        iconRightClass: 'barcode',
        iconRightLabel: 'Copiar',
      },
    });
    element.querySelector<HTMLElement>('[role=button]')!.click();
    const icons = [...element.querySelectorAll<HTMLElement>('button')];
    icons.forEach(icon => icon.click());
    // Exactly three taps: one on an icon does not count for its row as well. `toEqual` passes over
    // the undefined `icon` of the first.
    expect(page.tap.mock.calls.flat()).toEqual([{ row }, { row, icon: 'extra' }, { row, icon: 'right' }]);
    expect(icons.map(icon => icon.querySelector('ion-icon')!.getAttribute('name') ?? '')).toEqual(['mail', 'barcode']);
    expect(icons[1]!.getAttribute('aria-label')).toBe('Copiar');
  });

  it('has buttons only where a tap does something', async () => {
    const rowsAndIcons = { item: { title: 'name', iconRight: 'mail' } } as const;
    const { element, page } = await show([{ name: 'Ana', paid: true }, { name: 'Bia' }], rowsAndIcons);
    const rows = [...element.querySelectorAll<HTMLElement>('.row')];
    rows.forEach(row => row.click());
    expect(rows.map(({ role }) => role)).toEqual([null, 'button']);
    // An icon without a label is no button of its own.
    expect(element.querySelector('button')).toBeNull();
    // The click on Ana's row reaches nobody, since `tappable` turns paid rows down.
    expect(page.tap.mock.calls).toEqual([[{ row: { name: 'Bia' } }]]);
  });

  // The columns are the case, `iconRight`, `iconRightClass` and the name of the icon drawn.
  it.each([
    ['a name in a colour', 'mail', 'danger', 'mail'],
    ['a text', '3419 0012', 'barcode', 'barcode'],
    ['a number', 3, undefined, 'ellipsis-vertical'],
  ])('draws an icon for %s', async (_, iconRight, iconRightClass, name) => {
    const { element } = await show([{ name: 'Ana' }], { item: { iconRight: () => iconRight, iconRightClass } });
    expect(element.querySelector('ion-icon')!.getAttribute('name')).toBe(name);
  });

  it('ticks the rows that the page has chosen', async () => {
    const chosen = signal<Row[]>([]);
    const rows = [{ name: 'Ana' }, { name: 'Bia' }];
    // `includes` compares by identity, so this works only as long as a tap hands back the very
    // object that is in the data.
    const { element, page, texts } = await show(rows, {
      item: { title: 'name', ticked: row => chosen().includes(row) },
    });
    // The list keeps no choice itself. The page changes the signal, and the rows that read it
    // follow.
    page.tap.mockImplementation(({ row }: { row: Row }) => chosen.update(rows => [...rows, row]));
    const boxes = [...element.querySelectorAll<HTMLElement>('[role=checkbox]')];
    boxes[1]!.click();
    await texts();
    // The boxes were looked up before the tap, so this also shows that the same elements are
    // updated.
    expect(boxes.map(({ ariaChecked }) => ariaChecked)).toEqual(['false', 'true']);
  });

  it('closes a picker with the tapped row', async () => {
    const row = { name: 'Ana' };
    // The picker's input turns any string that is not empty into true.
    const { element, page } = await show([row], undefined, 'true');
    element.querySelector<HTMLElement>('[role=button]')!.click();
    expect(close).toHaveBeenCalledWith(row);
    // A picker closes instead of reporting the tap, even though the page listens.
    expect(page.tap).not.toHaveBeenCalled();
  });
});

/*
 * Tests how a long list is split into drawn rows and blocks of undrawn ones. A stubbed
 * IntersectionObserver records the blocks the component observes, and the tests call its callback
 * in place of the browser. The list is then read back as one string, so a single comparison covers
 * order, drawn rows and the size of the gaps.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Row, Rows } from './rows.component';

@Component({
  imports: [Row, Rows],
  template: `<q-rows
    ><button *qRow="let person of people(); key: 'id'">{{ person.name }}</button></q-rows
  >`,
})
class Page {
  /**
   * 45 rows make 16 drawn at once and 29 to come: blocks of 8, 8, 8 and 5.
   */
  readonly people = signal(Array.from({ length: 45 }, (_, id) => ({ id, name: `${id}` })));
}

describe('a long list of rows', () => {
  let blocks: Element[];
  let tell: (changes: object[]) => void;

  beforeEach(() => {
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        /**
         * The component makes a new observer after its parts change, so the blocks start from none
         * and their indexes count just those still undrawn.
         */
        constructor(see: typeof tell) {
          tell = see;
          blocks = [];
        }
        observe(target: Element) {
          blocks.push(target);
        }
        disconnect() {}
      },
    );
  });

  async function show() {
    const page = TestBed.createComponent(Page);
    const element = page.nativeElement as HTMLElement;
    await page.whenStable();
    return {
      people: page.componentInstance.people,
      find: (name: string) => [...element.querySelectorAll('button')].find(({ textContent }) => textContent === name),
      /** The rows in their order: "…8" stands for eight that are not drawn. */
      shown: async () => {
        await page.whenStable();
        const parts = [...element.querySelectorAll<HTMLElement>('ion-list > *')];
        // An undrawn block has no text, only a height of 56 pixels a row: 448px reads as "…8".
        return parts.map(({ textContent, style }) => textContent || `…${parseInt(style.height) / 56}`).join(' ');
      },
      /** The user comes near blocks that are not drawn yet. */
      comeNear: (...near: number[]) => tell(blocks.map((target, i) => ({ target, isIntersecting: near.includes(i) }))),
    };
  }

  const first = '0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15';

  it('draws the first ones, and then one block at a time', async () => {
    const { shown, comeNear } = await show();
    expect(await shown()).toBe(`${first} …8 …8 …8 …5`);
    // Two blocks are near, yet the first alone is drawn.
    comeNear(2, 3);
    expect(await shown()).toBe(`${first} …8 …8 32 33 34 35 36 37 38 39 …5`);
    // Index 2 now means the last block, as the former one has become rows.
    comeNear(2);
    expect(await shown()).toBe(`${first} …8 …8 32 33 34 35 36 37 38 39 40 41 42 43 44`);
  });

  it('keeps each row that is drawn while others come and go, and leaves no gaps', async () => {
    const { people, find, shown, comeNear } = await show();
    comeNear(2);
    await shown();
    const [early, late] = [find('15'), find('32')];
    const all = people();
    people.set([{ id: 99, name: 'new' }, ...all.filter(({ id }) => id !== 20 && id !== 33)]);
    // The new row pushes 15 out of the first sixteen, but it stays because it was drawn. Without
    // 20 the blocks fill up anew: 16 to 24, then 25 to 31.
    expect(await shown()).toBe(`new ${first} …8 …7 32 34 35 36 37 38 39 …5`);
    people.set([all[15]!, { id: 32, name: 'changed' }, all[44]!]);
    expect(await shown()).toBe('15 changed 44');
    expect([find('15'), find('changed')]).toEqual([early, late]);
    people.set(all);
    // Just 15, 32 and 44 were drawn in the list before, so 34 to 39 go back into blocks, and 32
    // and 44 split them.
    expect(await shown()).toBe(`${first} …8 …8 32 …8 …3 44`);
  });
});

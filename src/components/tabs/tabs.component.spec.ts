/*
 * Tests which pages the tabs make, keep and drop as the user swipes and the list of tabs changes.
 * A stub takes the place of the real page stack and writes out its page and whether it is active.
 * Scrolling is simulated with panels of a fixed width.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavStack } from '@/app/navigation';
import { type Tab, Tabs } from './tabs.component';

@Component({ selector: 'ion-nav', template: '{{ page() }}{{ active() ? " shown" : "" }}' })
class Stack {
  readonly page = input('');
  readonly params = input<object>();
  readonly active = input(false);
}

const [a, b, c] = (['faq', 'about', 'users'] as const).map((page): Tab => ({ page, title: page }));

it('makes the pages that are shown, and stays with them while tabs come and go', async () => {
  TestBed.overrideComponent(Tabs, { remove: { imports: [NavStack] }, add: { imports: [Stack] } });
  const fixture = TestBed.createComponent(Tabs);
  fixture.componentRef.setInput('tabs', [a, b, c]);
  const element = fixture.nativeElement as HTMLElement;
  const panels = element.querySelector('.panels')!;
  // With a width of 100, the scroll position divided by it and rounded gives the tab: 140 is the
  // second, 160 the third.
  Object.defineProperty(panels, 'clientWidth', { value: 100 });
  Object.assign(panels, { scrollTo: ({ left }: { left: number }) => (panels.scrollLeft = left) });
  const pages = async () => {
    await fixture.whenStable();
    return [...element.querySelectorAll('ion-nav')].map(({ textContent }) => textContent);
  };
  expect(await pages()).toEqual(['faq shown']);

  // A swipe that has not come halfway changes nothing yet.
  for (const [left, shown] of [
    [140, ['faq', 'about shown']],
    [160, ['faq', 'about', 'users shown']],
  ] as const) {
    panels.scrollLeft = left;
    panels.dispatchEvent(new Event('scroll'));
    expect(await pages()).toEqual(shown);
  }

  // A new object for the same page: the selection is carried over by page name, and the panels
  // scroll to its new place, 0.
  fixture.componentRef.setInput('tabs', [{ ...c }]);
  expect(await pages()).toEqual(['users shown']);
  expect(panels.scrollLeft).toBe(0);
  fixture.componentRef.setInput('tabs', [a, b, { ...c }]);
  // The first two were forgotten when their tabs went, so they aren't made again until shown.
  expect(await pages()).toEqual(['users shown']);
  expect(panels.scrollLeft).toBe(200);
  // The selected tab is gone, so the first one takes over.
  fixture.componentRef.setInput('tabs', [a, b]);
  expect(await pages()).toEqual(['faq shown']);
});

import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TextDirective } from './text.directive';

@Component({ imports: [TextDirective], template: '<p [qText]="text()" links></p>' })
class Page {
  readonly text = signal('');
}

describe('links in a text', () => {
  async function show(text: string) {
    const page = TestBed.createComponent(Page);
    page.componentInstance.text.set(text);
    await page.whenStable();
    return page.nativeElement.querySelector('p') as HTMLElement;
  }

  it.each([
    ['Veja https://a.com/b?c=1&d=2.', { 'https://a.com/b?c=1&d=2': 'https://a.com/b?c=1&d=2' }],
    ['(HTTP://A.com/x), ftp://b.com', { 'HTTP://A.com/x': 'http://a.com/x', 'ftp://b.com': 'ftp://b.com/' }],
    ['Em www.a.com.br, sim', { 'www.a.com.br': 'http://www.a.com.br/' }],
    ['https://www.a.com/joao@b.com', { 'https://www.a.com/joao@b.com': 'https://www.a.com/joao@b.com' }],
    [
      'ana.lima@a.com.br\nwww.b.com',
      { 'ana.lima@a.com.br': 'mailto:ana.lima@a.com.br', 'www.b.com': 'http://www.b.com/' },
    ],
    ['<b>Oi</b> <a href="https://a.com">https://a.com</a>', { 'https://a.com': 'https://a.com/' }],
    ['xhttp://a.com 3 < 4 & a@b', {}],
  ])('%s', async (text, links) => {
    const element = await show(text);
    const found = [...element.querySelectorAll('a')].map(link => [link.textContent, link.href]);
    expect(Object.fromEntries(found)).toEqual(links);
    if (!text.startsWith('<')) expect(element.textContent).toBe(text);
  });

  it('open outside the app', async () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    const link = (await show('www.a.com <script>alert(1)</script>')).querySelector('a')!;
    expect(link.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))).toBe(false);
    expect(open.mock.calls.map(([url]) => String(url))).toEqual(['http://www.a.com/']);
  });
});

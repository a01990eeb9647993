import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TextDirective } from './text.directive';

@Component({ imports: [TextDirective], template: '<p [qText]="text()" [pictures]="pictures()" links></p>' })
class Page {
  readonly text = signal('');
  readonly pictures = signal(false);
}

async function show(text: string, pictures = false) {
  const page = TestBed.createComponent(Page);
  page.componentInstance.text.set(text);
  page.componentInstance.pictures.set(pictures);
  await page.whenStable();
  return page.nativeElement.querySelector('p') as HTMLElement;
}

/** A table has a frame, in which it finds its size. */
const framed = (shown: string) => shown.replace(/<table.*<\/table>/s, '<div class="q-table"><div></div>$&</div>');

describe('markup in a text', () => {
  const picture = '<img src="https://a.com/1.png" onload="alert(1)" class="wide embedded_12" width="9999">';

  it.each([
    ['<b class="modal">Oi</b><br><font color="red">Ana</font>', '<b>Oi</b><br><font color="red">Ana</font>'],
    [
      '<table><tr><td colspan="2" style="position:fixed">1</td></tr></table>',
      '<table><tbody><tr><td colspan="2">1</td></tr></tbody></table>',
    ],
    [
      '<table><td colspan="999x" rowspan="2">1</table>',
      '<table><tbody><tr><td rowspan="2">1</td></tr></tbody></table>',
    ],
    [
      '<table><td rowspan="124">A</td><td colspan="2" rowspan="124">1</table>',
      '<table><tbody><tr><td rowspan="124">A</td><td colspan="2">1</td></tr></tbody></table>',
    ],
    ['<table width="600"><tbody></tbody></table>', '<table><tbody></tbody></table>'],
    ['<table width="90%"><tbody></tbody></table>', '<table width="90%"><tbody></tbody></table>'],
    [
      '<dialog open><fieldset><legend>Total</legend>R$ 250,00</fieldset>2 cotas</dialog>',
      '<div><div><div>Total</div>R$ 250,00</div>2 cotas</div>',
    ],
    [
      '<table><caption>Março</caption><tr><td>1</td></tr></table>',
      '<div>Março</div><table><tbody><tr><td>1</td></tr></tbody></table>',
    ],
    ['R$ <del class="old">12.500</del><ins>13.200</ins>', 'R$ <del>12.500</del><ins>13.200</ins>'],
    ['<a href="javascript:alert(1)"><i>Oi</i></a> <a href="/?token=1">Ana</a>', '<i>Oi</i> Ana'],
    ['<a href="https://a.com" target="_self" class="x">Oi</a>', '<a href="https://a.com">Oi</a>'],
    [`<b>Oi</b>${picture}<video src="https://a.com"></video>`, '<b>Oi</b>'],
    ['<img src=x onerror=alert(1)>', '&lt;img src=x onerror=alert(1)&gt;'],
    ['Toque em <Menu> e <Boletos>', 'Toque em &lt;Menu&gt; e &lt;Boletos&gt;'],
    [
      '<p>Oi</p>\r\n\r\n<p>&nbsp;</p>\r\n<p>Ana,<br />\r\naté já</p>\r\n',
      '<p>Oi</p><p>&nbsp;</p><p>Ana,<br>até já</p>',
    ],
    [
      `<b>é ${'a' + '&#769;'.repeat(999)}</b>${'<i>\u200d\u0301</i>'.repeat(2)}`,
      `<b>é a${'\u0301'.repeat(8)}</b><i></i><i></i>`,
    ],
    ['Oi,\n<b>Ana</b>\naté <i>já</i>', 'Oi,\n<b>Ana</b>\naté <i>já</i>'],
  ])('%s', async (text, shown) => {
    expect((await show(text)).innerHTML).toBe(framed(shown));
  });

  it('shows pictures where they belong', async () => {
    const { firstElementChild } = await show(picture, true);
    expect(firstElementChild!.outerHTML).toBe('<img src="https://a.com/1.png" width="9999" class="embedded_12">');
  });
});

it.each([
  ['letters', 'a'.repeat(150_000)],
  ['spaces in a tag', `<b a=${' '.repeat(150_000)}`],
])('a text of 150,000 %s keeps nobody waiting', async (_, text) => {
  const started = performance.now();
  expect((await show(text)).textContent).toBe(text);
  expect(performance.now() - started).toBeLessThan(2000);
});

it.each([
  ['open tags', '', ''],
  ['tags that only seem to be closed', '', `<!--${'</font>'.repeat(200)}-->`],
  ['open tags in a page of frames', '<frameset>', ''],
  ['open tags in a template', '<template>', ''],
])('%s before many paragraphs keep nobody waiting', async (_, before, between) => {
  const fonts = Array.from({ length: 300 }, (_, i) => `<font color="${i}">`).join('');
  const text = `${before}<p>${fonts}${between}Oi</p>${'<p>Oi</p>'.repeat(500)}`;
  const started = performance.now();
  // What nobody writes who means well is shown as it was typed.
  expect((await show(text)).textContent).toBe(text);
  expect(performance.now() - started).toBeLessThan(2000);
});

it.each([
  ['formatted text', `<b><p>Reforma</p></b>${'<p><b>Item:</b> valor</p>'.repeat(500)}`],
  [
    'table',
    `<table><tbody>${`<tr><td colspan="2">1</td>${'<td><p><b>1</b></p></td>'.repeat(6)}</tr>`.repeat(500)}</tbody></table>`,
  ],
  ['exchange of mails', `${'<div>Oi<font color="red">'.repeat(150)}Oi${'</font></div>'.repeat(150)}`],
])('a long %s looks as its writer wants it', async (_, text) => {
  expect((await show(text)).innerHTML).toBe(framed(text));
});

it('a newsletter looks as its writer wants it', async () => {
  const news = '<p><b>Item:</b> valor</p>'.repeat(100);
  const head = '<head><style>p { color: red }</style><noscript><style>b { color: red }</style></noscript></head>';
  const text = `<!doctype html><html>${head}<body><noscript><p>Oi</p></noscript>${news}</body></html>`;
  expect((await show(text)).innerHTML).toBe(`<p>Oi</p>${news}`);
});

it.each(['rowspan="1000"', 'colspan="20"', 'colspan="9" rowspan="9"'])(
  'a table whose cells push each other aside with %s is drawn without that',
  async span => {
    const rows = (cell: string) => `<table><tbody>${`<tr>${cell.repeat(2)}</tr>`.repeat(1000)}</tbody></table>`;
    expect((await show(rows(`<td ${span}>1</td>`))).innerHTML).toBe(framed(rows('<td>1</td>')));
  },
);

describe('links in a text', () => {
  it.each([
    ['Veja https://a.com/b?c=1&d=2.', { 'https://a.com/b?c=1&d=2': 'https://a.com/b?c=1&d=2' }],
    ['(HTTP://A.com/x), ftp://b.com', { 'HTTP://A.com/x': 'http://a.com/x', 'ftp://b.com': 'ftp://b.com/' }],
    ['Em www.a.com.br, sim', { 'www.a.com.br': 'http://www.a.com.br/' }],
    [
      '<table><td>www.a.com.br/b?id=8f14e45fceea167a5a36</td></table>',
      { 'www.a.com.br/b?id=8f14e45fceea167a5a36': 'http://www.a.com.br/b?id=8f14e45fceea167a5a36' },
    ],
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
    const open = vi.spyOn(window, 'open').mockReturnValue({} as Window);
    const link = (await show('www.a.com <script>alert(1)</script>')).querySelector('a')!;
    expect(link.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))).toBe(false);
    expect(open.mock.calls.map(([url]) => String(url))).toEqual(['http://www.a.com/']);
  });
});

import { withPictures } from './pictures';

it.each([
  ['Veja https://a.com/1.png, e https://a.com/1.png.', '<br><img src="https://a.com/1.png">'],
  ['http://a.com/1.JPG?size=2 https://a.com/1.png/2 a.com/3.png', '<br><img src="http://a.com/1.JPG?size=2">'],
  ['<a href="https://a.com/1.png">Foto</a>', '<br><img src="https://a.com/1.png">'],
  [
    '<p>&lt;https://a.com/1.png&gt; https://a.com/2.png?a=1&amp;b=2&nbsp;</p>',
    '<br><img src="https://a.com/1.png"><br><img src="https://a.com/2.png?a=1&amp;b=2">',
  ],
  ['<img src="https://a.com/1.png">', ''],
  ['<img class="embedded_12" src="/12"> https://a.com/1.png', ''],
  ['http://'.repeat(20_000), ''],
  ['embedded_'.repeat(20_000), ''],
  [`http://a${'.'.repeat(100_000)}a`, ''],
])('what follows a text that gives the addresses of pictures, without delay: %.60s', (text, added) => {
  const started = performance.now();
  expect(withPictures(text)).toBe(text + added);
  expect(performance.now() - started).toBeLessThan(500);
});

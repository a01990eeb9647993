import { Markup, type TextKey, loadTexts, t } from './texts';

it('fills the gaps of a text with what people wrote, as they wrote it', async () => {
  const table = { greeting: 'Oi, {{name}}! <b>{{date}}</b>: {{name}}' };
  vi.stubGlobal('fetch', () => Promise.resolve(Response.json(table)));
  await loadTexts();
  const key = 'greeting' as TextKey;
  expect(t(key, { name: 'R$& {{date}}', date: '5/3' })).toBe('Oi, R$& {{date}}! <b>5/3</b>: R$& {{date}}');
  expect(t(key, { name: null })).toBe('Oi, ! <b></b>: ');
  expect(new Markup(key, { name: '<i>' }).value).toBe('Oi, &#60;i&#62;! <b></b>: &#60;i&#62;');
  vi.unstubAllGlobals();
});

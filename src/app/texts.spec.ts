import { Markup, type TextKey, loadTexts, t } from './texts';

it('fills the gaps of a text with what people wrote, as they wrote it', async () => {
  const table = { greeting: 'Oi, :name! {{name}} <b>$name</b>' };
  vi.stubGlobal('fetch', () => Promise.resolve(Response.json(table)));
  await loadTexts();
  const key = 'greeting' as TextKey;
  expect(t(key, { name: 'R$& <i>' })).toBe('Oi, R$& <i>! R$& <i> <b>R$& <i></b>');
  expect(t(key, { name: null })).toBe('Oi, !  <b></b>');
  expect(new Markup(key, { name: '<i>' }).value).toBe('Oi, &#60;i&#62;! &#60;i&#62; <b>&#60;i&#62;</b>');
  vi.unstubAllGlobals();
});

// What the users say of the app, and which steps they take through its showcases.
import { refusal, signedIn, type Api } from './api.ts';

export function routes(api: Api) {
  api.post('/app-review', async c => {
    const { score } = await c.req.json<{ score: number; review?: string }>();
    if (![1, 2, 3, 4, 5].includes(score)) throw refusal(422, 'A nota vai de 1 a 5.');
    signedIn(c).last_app_review = { score };
    return c.body(null, 204);
  });
  api.post('/worker/event', async c => {
    const { event, tracker } = await c.req.json<{ event: string; tracker: string; data: object }>();
    if (!event || !tracker) throw refusal(422, 'Informe o evento e o destino.');
    return c.body(null, 204);
  });
}

// The platform's server: a new one, with new data, for every call of startPlatform.
import { readFile } from 'node:fs/promises';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname } from 'node:path';
import { serve, type HttpBindings } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { Hono } from 'hono';
import { html } from 'hono/html';
import { HTTPException } from 'hono/http-exception';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { failure, type Api } from './api.ts';
import * as features from './features.ts';
import { servedFiles } from './files.ts';
import { openRealtime, type Realtime } from './realtime.ts';

type Features = typeof features;

/** The platform's whole state: what each feature's `data()` made, under the feature's name. */
export type Data = {
  /**
   * Maps a feature without data() to the key never, which drops it from the type, just as
   * startPlatform skips it when it builds the object.
   */
  [F in keyof Features as Features[F] extends { data(): unknown } ? F : never]: Features[F] extends { data(): infer D }
    ? D
    : never;
};

/**
 * publicRoutes are registered ahead of the session check and routes after it, so what a feature
 * puts in routes always has a user or an install.
 */
interface Feature {
  data?(): unknown;
  routes?(api: Api, platform: Platform): void;
  publicRoutes?(api: Api, platform: Platform): void;
}

interface LoggedRequest {
  method: string;
  /** Below the API's address, with the query: `me/portals?name=&page=1`. */
  path: string;
  headers: Record<string, string>;
  body: unknown;
}

interface Answer {
  /** 0 cuts the connection. */
  status: number;
  body?: unknown;
}

/** Routes are named by method and path without the query, `GET me/portals`; a segment may stay open, `GET message/:id`. */
export interface Platform extends Realtime {
  url: string;
  data: Data;
  /** Every request to the API so far, in order. */
  requests: LoggedRequest[];
  /** The requests made to one route. */
  sent(route: string): LoggedRequest[];
  /** Answers a route this way until it is mended. */
  fail(route: string, answer: Answer): void;
  /** Does what a route is asked for until it is mended, but its answers get lost. */
  lose(route: string): void;
  mend(route: string): void;
  /** Keeps a route's answers back until the returned function is called. */
  hold(route: string): () => void;
  close(): Promise<void>;
}

/**
 * Turns each open segment into a pattern for one segment: GET message/:id matches "GET
 * message/7?full=1", whose query is cut off, but not "GET message/7/files".
 */
const matches = (route: string, { method, path }: LoggedRequest) =>
  new RegExp(`^${route.replace(/:\w+/g, '[^/]+')}$`).test(`${method} ${path.replace(/\?.*/, '')}`);

/**
 * Port 0 lets the system choose a free one. Everything up to the last handler is set up without an
 * await, so no request can be served by a half-built platform.
 */
export async function startPlatform({ port = 0, app }: { port?: number; app?: string } = {}): Promise<Platform> {
  const all: [string, Feature][] = Object.entries(features);
  const failures = new Map<string, Answer | 'lost'>();
  const holds = new Map<string, Promise<void>>();
  const requests: LoggedRequest[] = [];
  const web = new Hono<{ Bindings: HttpBindings }>();
  const server = serve({ fetch: web.fetch, port, hostname: '127.0.0.1' }) as Server;
  const platform: Platform = {
    url: '',
    data: Object.fromEntries(all.flatMap(([name, { data }]) => (data ? [[name, data()]] : []))) as Data,
    requests,
    sent: route => requests.filter(request => matches(route, request)),
    // fail and lose share one map: the later call for a route replaces the earlier, and mend
    // clears either. Holds are kept apart and aren't touched by mend.
    fail: (route, answer) => void failures.set(route, answer),
    lose: route => void failures.set(route, 'lost'),
    mend: route => void failures.delete(route),
    hold(route) {
      const { promise, resolve } = Promise.withResolvers<void>();
      holds.set(route, promise);
      return () => {
        // A second hold on the same route replaces the first, so the first release must not remove
        // it. Requests already waiting on the first promise are still let go by resolve.
        if (holds.get(route) === promise) holds.delete(route);
        resolve();
      };
    },
    ...openRealtime(server, token => platform.data.users.find(user => user.token === token)),
    close: () =>
      new Promise(done => {
        platform.disconnect();
        // close waits for the open connections to end, and the next line ends them; without it a
        // kept-alive connection could delay the promise.
        server.close(() => done());
        server.closeAllConnections();
      }),
  };

  // Every API call passes here first: it is logged, kept back if its route is held, then failed,
  // lost or passed on to the API.
  web.use('/v1/*', async (c, next) => {
    const { pathname, search } = new URL(c.req.url);
    const type = c.req.header('Content-Type') ?? '';
    // Hono keeps the body it has read, so parseBody below and the routes' own c.req.json() still
    // work after this.
    const text = new TextDecoder().decode(await c.req.arrayBuffer());
    const body: unknown = type.startsWith('multipart/')
      ? await c.req.parseBody()
      : text && type.includes('json')
        ? JSON.parse(text)
        : text || undefined;
    const request = {
      method: c.req.method,
      path: pathname.slice('/v1/'.length) + search,
      headers: c.req.header(),
      body,
    };
    // Logged before any wait, so sent() already shows a request whose answer is being held.
    requests.push(request);
    // Where several routes match, the one set first wins, since a Map keeps the order of
    // insertion.
    const find = <T>(answers: Map<string, T>) => [...answers].find(([route]) => matches(route, request))?.[1];
    await find(holds);
    // Looked up only after the hold ends, so a failure set meanwhile still applies to the waiting
    // request.
    const answer = find(failures);
    if (!answer) return next();
    // A lost answer runs the route first, so its changes to the data stay; status 0 goes straight
    // to the cut without running it.
    if (answer === 'lost') await next();
    else if (answer.status)
      return answer.body === undefined
        ? c.body(null, answer.status as 204)
        : c.json(answer.body, answer.status as ContentfulStatusCode);
    c.env.incoming.socket.destroy();
    // Tells the Node adapter to write no response of its own to the destroyed socket.
    return RESPONSE_ALREADY_SENT;
  });

  const api: Api = new Hono();
  api.use((c, next) => {
    c.set('platform', platform);
    return next();
  });
  // Handlers run in the order they are registered, so these answer before the session check that
  // follows is reached.
  for (const [, feature] of all) feature.publicRoutes?.(api, platform);
  api.use(async (c, next) => {
    const token = c.req.header('Authorization');
    if (c.req.url.includes('with-app'))
      c.set(
        'install',
        platform.data.applications.find(install => install.token === token),
      );
    else
      c.set(
        'user',
        platform.data.users.find(user => user.token === token),
      );
    return c.var.install || c.var.user ? next() : failure(c, 401, 'Sua sessão expirou. Entre novamente.');
  });
  for (const [, feature] of all) feature.routes?.(api, platform);
  // Mounting copies the routes registered so far, so it has to come after the loops that fill api.
  web.route('/v1', api);
  web.route('/files', servedFiles(platform));
  // The platform's web application, as far as the app opens it.
  web.get('/web/*', c => {
    const token = c.req.query('token');
    return c.html(
      html`<!doctype html><meta name="viewport" content="width=device-width" /><title>Portal web</title>
        <body style="margin:3rem 1.5rem;font-family:system-ui">
          ${
            c.req.path.endsWith('/printQrCode')
              ? `Aqui se imprime o QR Code "${token}".`
              : 'Aqui se abre o portal web do condomínio, fora do aplicativo.'
          }
        </body>`,
    );
  });
  if (app) {
    // A file that exists is served as it is. Otherwise a path without an extension, such as
    // /parcels/7, gets index.html for the app's own router, while /missing.js and unknown API
    // paths go on to the 404.
    web.get('*', serveStatic({ root: app }));
    web.get('*', async (c, next) =>
      /^\/(v1|files)\//.test(c.req.path) || extname(c.req.path)
        ? next()
        : c.html(await readFile(`${app}/index.html`, 'utf8')),
    );
  }
  web.notFound(c => failure(c, 404, `Nada responde a ${c.req.method} ${c.req.path}.`));
  // An HTTPException keeps its status and message. A SyntaxError is taken for a malformed JSON
  // body, whether parsed by the log above or by a route. Anything else is printed and answered
  // with 500.
  web.onError((error, c) => {
    if (error instanceof HTTPException) return failure(c, error.status, error.message);
    if (error instanceof SyntaxError) return failure(c, 400, `O corpo da requisição não é JSON: ${error.message}`);
    console.error(c.req.method, c.req.url, error);
    return failure(c, 500, 'Erro interno da plataforma local.');
  });

  // The listening event fires only once, so it is awaited only if it hasn't happened yet. A port
  // already in use rejects startPlatform.
  if (!server.listening) await new Promise((ready, failed) => server.once('listening', ready).once('error', failed));
  platform.url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  return platform;
}

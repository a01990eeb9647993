// What the features' routes share: who asks, for which portal, and the common forms of an answer.
import type { Context, Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import type { Install } from './applications.ts';
import type { Home, Member, Role } from './members.ts';
import type { Data, Platform } from './platform.ts';
import type { Portal } from './portals.ts';
import type { User } from './users.ts';

interface Env {
  Variables: { platform: Platform; user?: User; install?: Install };
}

export type Api = Hono<Env>;
export type Call = Context<Env>;

/** A failed request's answer, as the app reads it. */
export function failure(c: Context, status: number, description: string, errors?: Record<string, string[]>) {
  return c.json({ code: status, description, errors }, status as ContentfulStatusCode);
}

/** Ends the request with a failure from any depth: `throw refusal(403, '...')`. */
export const refusal = (status: number, description: string) =>
  new HTTPException(status as ContentfulStatusCode, { message: description });

/** The user whose token came with the request. */
export function signedIn(c: Call): User {
  if (!c.var.user) throw refusal(401, 'Sua sessão expirou. Entre novamente.');
  return c.var.user;
}

/** The portal that the query's `id_portal` names, or the one of the installed application that asks. */
export function portalOf(c: Call, id = Number(c.req.query('id_portal') ?? c.var.install?.id_portal)): Portal {
  if (!id) throw refusal(400, 'Informe o portal (id_portal).');
  const portal = c.var.platform.data.portals.find(({ id_portal }) => id_portal === id);
  if (!portal) throw refusal(404, 'Portal não encontrado.');
  if (!c.var.install) memberOf(c, id);
  return portal;
}

/** A membership with everything that every one has. */
export const newMember = (id_user: number, id_portal: number, role: Role, homes: Home[] = []): Member => ({
  id_user,
  id_portal,
  role,
  homes,
  moderated: true,
  message_moderation: '',
  supporting_document_status: '',
  supporting_documents: [],
});

/** Makers of systems look after all portals, as their managers do, without belonging to one. */
export const membership = (
  { members, providerIntegration }: Pick<Data, 'members' | 'providerIntegration'>,
  id_user: number,
  id_portal: number,
): Member | undefined =>
  members.find(found => found.id_user === id_user && found.id_portal === id_portal) ??
  (providerIntegration.some(maker => maker.id_user === id_user) ? newMember(id_user, id_portal, 'manager') : undefined);

/** The signed-in user's membership in that portal: role, units, state of the registration. */
export function memberOf(c: Call, id = portalOf(c).id_portal): Member {
  const { id_user } = signedIn(c);
  const member = membership(c.var.platform.data, id_user, id);
  if (!member) throw refusal(403, 'Você não tem acesso a este portal.');
  return member;
}

/** A time of the day some days from now in Brazil, as the platform writes it. */
export function moment(days: number, time = '00:00:00') {
  const date = new Date(Date.now() + (days * 24 - 3) * 60 * 60 * 1000);
  return `${date.toISOString().slice(0, 10)}T${time}-0300`;
}

/** The same without the time. */
export const day = (days: number) => moment(days).slice(0, 10);

/** "09/03/2027", as some texts of the platform have a day. */
export const dayFirst = (date: string) => date.slice(0, 10).split('-').reverse().join('/');

/** To whom something was announced and who has opened it. Of each reader it is known when, as far as that has happened. */
export function accessReport(readers: { name: string; email: string; sent?: string; opened?: string }[]) {
  const time = (date?: string) => date && `${dayFirst(date)} ${date.slice(11, 16)}`;
  const people = readers.map(({ sent, opened, ...person }) => ({
    ...person,
    send_date: time(sent),
    access_date: time(opened),
  }));
  const emails_sended = people.filter(({ send_date }) => send_date);
  const unique_access = people.filter(({ access_date }) => access_date);
  return {
    emails_sended,
    unique_access,
    total_sended: `Total de envios: ${emails_sended.length}`,
    total_viewed: `Total de visualizações: ${unique_access.length}`,
  };
}

/** A text without accents and capitals, for searches. */
export const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().trim();

/**
 * One page of a list: 204 without records, else the rows and the number of pages.
 * `text` gives the words of a row in which the query's `name` is searched.
 */
export function paged<T>(c: Context, rows: T[], text?: (row: T) => string, size = 20) {
  const name = plain(c.req.query('name') ?? '');
  const found = text && name ? rows.filter(row => plain(text(row)).includes(name)) : rows;
  const page = Number(c.req.query('page') ?? 1);
  const shown = found.slice((page - 1) * size, page * size);
  if (!shown.length) return c.body(null, 204);
  c.header('pagination-total-pages', String(Math.ceil(found.length / size)));
  return c.json(shown);
}

// Commands to a portal's installed integrations, answered by the command's name.
import { memberOf, refusal, type Api, type Call } from './api.ts';
import { installOf, type Install } from './applications.ts';
import type { Member } from './members.ts';
import type { Platform } from './platform.ts';
import { makerOf } from './provider-integration.ts';

export interface InputRequest {
  event: string;
  replace_url_params: Record<string, unknown>;
  query_params: Record<string, unknown>;
  replace_header_params: Record<string, unknown>;
  body: Record<string, unknown>;
}

export interface Target {
  /** The installed integration: the one that the call names, or the portal's of that category. */
  install?: Install;
  id_portal?: number;
  id_provider?: number;
  /** Who asks a system that decides by itself what it tells to whom. */
  member?: Member;
  /** The request's `has-category` and `Accept`. */
  category: string;
  accept: string;
}

/** The integration's answer: JSON data, or a whole response for anything else. */
export type RelayAnswer = (request: InputRequest, target: Target) => unknown;

/** By the part of the command's name after `Vendor\Api\`: `'Portal\\Division\\All'`. A feature adds its own in its `routes`. */
export const data = (): Record<string, RelayAnswer> => ({});

/** The portal, whose manager alone gives its systems commands. By their zones everybody searches the accesses. */
async function managed(c: Call, id?: number) {
  const { id_portal, role } = memberOf(c, id);
  const { event } = await c.req.json<InputRequest>();
  if (role !== 'manager' && !event.endsWith('\\AccessControl\\Zone\\All'))
    throw refusal(403, 'Você não gerencia as integrações deste portal.');
  return id_portal;
}

export function routes(api: Api, { data }: Platform) {
  async function execute(c: Call, to: Omit<Target, 'category' | 'accept'>) {
    const request = await c.req.json<InputRequest>();
    const answer = data.relay[request.event.replace(/^.*\\Vendor\\Api\\/, '')];
    if (!answer) throw refusal(400, `Nenhuma integração responde a ${request.event}.`);
    const result = await answer(request, {
      ...to,
      category: c.req.header('has-category') ?? '',
      accept: c.req.header('Accept') ?? '',
    });
    return result instanceof Response ? result : c.json(result ?? null);
  }

  api.post('/application/input-request/execute', async c => {
    const id_provider = Number(c.req.query('id_provider')) || undefined;
    const id_portal = id_provider ? undefined : await managed(c);
    const id_install = Number(c.req.query('id_install'));
    const install = data.applications.find(found =>
      id_install
        ? found.id_install === id_install
        : found.id_portal === id_portal && found.application.category === c.req.header('has-category'),
    );
    return execute(c, { install, id_provider, id_portal });
  });
  api.post('/application/input-request/execute/:uuid', async c => {
    const install = installOf(c);
    if (!install.id_portal) return execute(c, { install, id_provider: makerOf(c, install.id_provider).id_provider });
    if (install.application.category === 'condo_manager')
      return execute(c, { install, id_portal: install.id_portal, member: memberOf(c, install.id_portal) });
    return execute(c, { install, id_portal: await managed(c, install.id_portal) });
  });
}

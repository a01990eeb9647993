// The external services that portals offer. What they are stands with each portal.
import { portalOf, refusal, type Api } from './api.ts';
import type { Platform } from './platform.ts';
import type { ServiceModule } from './portals.ts';

function found(module: ServiceModule | undefined) {
  if (!module) throw refusal(404, 'Este serviço não existe mais.');
  return module;
}

/** The service's own answer: the first code for which the module has words. */
const answer = ({ http_response }: ServiceModule) => ({ http_code: http_response?.[0]?.code ?? 200 });

export function routes(api: Api, { data }: Platform) {
  api.get('/service_module/:id', c => {
    const all = data.portals.flatMap(({ service_modules }) => service_modules);
    return c.json(found(all.find(({ id_service_module }) => id_service_module === Number(c.req.param('id')))));
  });
  api.post('/service_module/request/:id', c => {
    const { service_modules } = portalOf(c);
    const module = service_modules.find(({ id_service_module }) => id_service_module === Number(c.req.param('id')));
    return c.json(answer(found(module)));
  });
  api.post('/service_module/request/item/:id', c => {
    const items = portalOf(c).service_modules.flatMap(({ items = [] }) => items);
    const item = items.find(({ id_service_module_item }) => id_service_module_item === Number(c.req.param('id')));
    return c.json(answer(found(item)));
  });
}

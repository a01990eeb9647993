// What the commands to the access-control systems share.
import type { Id, System } from './access-control-integration-systems.ts';
import { plain, refusal } from './api.ts';
import type { Platform } from './platform.ts';
import type { Portal } from './portals.ts';
import type { InputRequest, RelayAnswer, Target } from './relay.ts';

/** Systems answer nothing at all where they have no records. */
export const list = <T>(rows: T[]) => (rows.length ? rows : null);

export const nextId = (ids: Id[]) => Math.max(0, ...ids.map(id => Number(id) || 0)) + 1;

export interface Found {
  system: System;
  portal: Portal;
}

/** Gives the function that answers a command. The command has to name its portal, where it is part of the address. */
export function commandsOf({ data }: Platform) {
  function find({ install, category }: Target): Found {
    if (!install && !category) throw refusal(400, 'Informe a categoria da integração (has-category).');
    const system = install && data.accessControlIntegration[install.id_install];
    if (!system) throw refusal(404, 'O portal não tem esta integração.');
    if (system.silent) throw refusal(504, 'O sistema de controle de acesso não respondeu.');
    return { system, portal: data.portals.find(({ id_portal }) => id_portal === install.id_portal)! };
  }
  return (command: string, answer: (found: Found, request: InputRequest) => unknown, { portal = true } = {}) => {
    data.relay[command] = ((request, target) => {
      const found = find(target);
      if (portal && Number(request.replace_url_params['id_portal']) !== found.portal.id_portal)
        throw refusal(404, 'Portal não encontrado na integração (id_portal).');
      return answer(found, request);
    }) satisfies RelayAnswer;
  };
}

/** The id of a new record, unless the system has one of that name among these or does not take it. */
export function admit({ refuses }: System, name: string, rows: { name: string | null }[], ids: Id[]): number {
  if (rows.some(row => plain(row.name ?? '') === plain(name))) throw refusal(422, `Já existe um registro "${name}".`);
  if (refuses.includes(name)) throw refusal(422, `"${name}" foi excluído e não pode ser criado de novo.`);
  return nextId(ids);
}

import type { Observable } from 'rxjs';
import type { Install } from '@/app/records';
import type { InputRequest, InputRequestEvent } from '@/providers/input-request.provider';
import type { Commands } from './save';

/** The way to a portal's external system. */
export interface Relay {
  id_portal: number;
  /** The system as it is installed there. */
  install: Install;
  run<T>(event: InputRequestEvent, request?: InputRequest): Observable<T>;
}

/** The commands that most systems understand. `event` creates a record there. */
export function relayCommands<Own extends object, Vendor>(
  { id_portal, run }: Relay,
  event: InputRequestEvent,
): Commands<Own, Vendor> {
  return {
    remove: ({ id }) => run('connector_link_remove', { replace_url_params: { id_link: id } }),
    create: body => run(event, { replace_url_params: { id_portal }, body }),
    pair: link => run('connector_link_compatibilize', { replace_url_params: { id_portal }, body: [link] }),
  };
}

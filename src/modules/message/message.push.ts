import { Injector, inject, runInInjectionContext } from '@angular/core';
import { Navigation } from '@/app/navigation';
import { openRecord } from '@/app/open-record';
import { isSameId } from '@/app/same-id';
import { mergeUrlAndParams, path } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';
import type { Message } from './records';

/** Opens a message. Whoever is reading it already sees there what is new. */
export default async ({ id_portal, data }: PushPayload) => {
  const injector = inject(Injector);
  const id = Number(data?.['id_message']);
  const { nav, params } = (await inject(Navigation).topPage()) ?? {};
  const isRead = nav?.name === 'message-view' && isSameId((params as { message?: Message }).message?.id_message, id);
  if (isRead) return nav.reload();
  const record = mergeUrlAndParams(path`message/${id}`, { id_portal });
  return runInInjectionContext(injector, () => openRecord(record, 'message-view', 'message', 'messages'));
};

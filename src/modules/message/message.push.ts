import { openRecord } from '@/app/open-record';
import { mergeUrlAndParams, path } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';

export default ({ id_portal, data }: PushPayload) => {
  const record = mergeUrlAndParams(path`message/${Number(data?.['id_message'])}`, { id_portal });
  return openRecord(record, 'message-view', 'message', 'messages');
};

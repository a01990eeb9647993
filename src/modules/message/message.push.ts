import { openRecord } from '@/app/open-record';
import { mergeUrlAndParams } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';

export default ({ id_portal, data }: PushPayload) => {
  const path = mergeUrlAndParams(`message/${Number(data?.['id_message'])}`, { id_portal });
  return openRecord(path, 'message-view', 'message', 'messages');
};

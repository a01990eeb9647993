import { openRecord } from '../../app/open-record';
import type { PushPayload } from '../../providers/push.provider';

export default ({ id_portal, data }: PushPayload) =>
  openRecord(`message/${Number(data?.['id_message'])}?id_portal=${id_portal}`, 'message-view', 'message', 'messages');

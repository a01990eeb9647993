import { openRecord } from '@/app/open-record';
import { path } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';

export default ({ data }: PushPayload) =>
  openRecord(path`maintenance/${Number(data?.['id_maintenance'])}`, 'maintenance-view', 'maintenance', 'home-default');

import { openRecord } from '@/app/open-record';
import type { PushPayload } from '@/providers/push.provider';

export default ({ data }: PushPayload) =>
  openRecord(`maintenance/${Number(data?.['id_maintenance'])}`, 'maintenance-view', 'maintenance', 'home-default');

import { openRecord } from '@/app/open-record';
import { path } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';

export default ({ data }: PushPayload) =>
  openRecord(
    path`provider-contract/${Number(data?.['id_provider_contract'])}`,
    'contract-view',
    'contract',
    'home-default',
  );

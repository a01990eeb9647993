import { openRecord } from '@/app/open-record';
import type { PushPayload } from '@/providers/push.provider';

export default ({ data }: PushPayload) =>
  openRecord(
    `provider-contract/${Number(data?.['id_provider_contract'])}`,
    'contract-view',
    'contract',
    'home-default',
  );

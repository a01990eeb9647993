import { openRecord } from '@/app/open-record';
import { t } from '@/app/texts';
import { path } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';

export default ({ data }: PushPayload) =>
  openRecord(path`package/${Number(data?.['id_package'])}`, 'package-view', 'package', 'home-default', {
    title: t('common.ops'),
    text: t('common.unauthorized'),
  });

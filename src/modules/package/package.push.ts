import { inject } from '@angular/core';
import { openRecord } from '@/app/open-record';
import { t } from '@/app/texts';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import type { PushPayload } from '@/providers/push.provider';

export default async ({ data }: PushPayload) => {
  const pageProvider = inject(PageProvider);
  const record = path`package/${Number(data?.['id_package'])}`;
  if (await openRecord(record, 'package-view', 'package', 'home-default')) return;
  await pageProvider.showAlert(t('common.unauthorized'), t('common.ops'), t('common.ok'));
};

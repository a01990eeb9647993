import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider, isSessionRefused } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { Navigation } from './navigation';
import { UserError, t } from './texts';

/**
 * Fetches the record that a notification is about and opens its page. When it does not come the other page opens, if there
 * is one, and the user is told why.
 */
export async function openRecord(
  path: string,
  page: string,
  parameter: string,
  otherwise?: string,
  failed?: { title: string; text: string },
): Promise<void> {
  const api = inject(ApiProvider);
  const navigation = inject(Navigation);
  const pageProvider = inject(PageProvider);
  const isCurrent = inject(SessionProvider).watch();
  const loading = pageProvider.waiting();
  try {
    const record = await firstValueFrom(api.get(path)).finally(() => loading.close());
    if (!record) throw new UserError(t('common.register_not_found'));
    await navigation.push(page, { [parameter]: record });
  } catch (error) {
    if (!isCurrent()) return;
    if (otherwise && !isSessionRefused(error)) await navigation.push(otherwise);
    await pageProvider.showError(error, failed);
  }
}

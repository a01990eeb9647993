import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiProvider } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';
import { Navigation } from './navigation';

/** Fetches the record that a notification is about and opens its page; when there is none any more, the other page. */
export async function openRecord(path: string, page: string, parameter: string, otherwise: string): Promise<boolean> {
  const api = inject(ApiProvider);
  const navigation = inject(Navigation);
  const isCurrent = inject(SessionProvider).watch();
  try {
    const record = await firstValueFrom(api.get(path));
    if (!record) throw new Error(`Nothing at ${path}`);
    await navigation.push(page, { [parameter]: record });
    return true;
  } catch (error) {
    if (!isCurrent()) return true;
    console.warn(error);
    await navigation.push(otherwise);
    return false;
  }
}

import type { Nav } from '@/app/nav';
import type { PageName } from '@/app/pages';
import type { MenuEntry } from '@/app/records';
import { t } from '@/app/texts';
import type { PageProvider } from '@/providers/page.provider';

/** The card that says whether somebody's face opens doors, and lets them register it. */
export function getFacialCard(registered: boolean, page: () => unknown): MenuEntry {
  return {
    icon: 'camera',
    title: t(`modules.access-key.facial-recognition.${registered ? 'register-update' : 'register'}`),
    color: registered ? '#47a447' : 'var(--color-primary)',
    page,
  };
}

/** Goes to the page that takes the face, over the introduction for the first one. Gives what it hands back. */
export async function registerFace(
  registered: boolean,
  modal: PageName,
  { nav, pageProvider, data }: { nav: Nav; pageProvider: PageProvider; data?: object },
): Promise<unknown> {
  if (!registered) return nav.modal('pre-facial-recognition', { modal, data }).closed;
  const change = await pageProvider.confirm({
    title: t('modules.access-key.facial-recognition.change_title'),
    message: t('modules.access-key.facial-recognition.change'),
    yes: t('common.continue'),
    no: t('common.pages.logout'),
  });
  return change ? nav.modal(modal, { data }).closed : undefined;
}

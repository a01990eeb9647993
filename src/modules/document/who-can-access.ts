/*
 * Builds the list of readers for every known level, picks one by the document's code and joins it
 * with commas.
 */
import { t } from '@/app/texts';
import type { PortalDocument } from './records';

/** The people, groups or places that the document's level is about. */
export function whoCanAccess(document: PortalDocument): string {
  const names = (rows?: { name: string }[] | '' | null) => (rows || []).map(({ name }) => name);
  const readers: Record<string, string[] | undefined> = {
    all: [t('modules.document.view.everybody')],
    profile: document.profiles || [],
    administration: names(document.groups),
    user: names(document.users),
    division: names(document.divisions),
    manager: document.who_can_access?.slice(0, 1),
  };
  // A missing level or an unknown code finds no entry and ends as an empty text, as does "manager"
  // without who_can_access.
  return readers[document.access_level?.code ?? '']?.join(', ') ?? '';
}

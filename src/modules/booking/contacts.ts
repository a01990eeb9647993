import { UserError, t } from '@/app/texts';

/** Has the user choose somebody of the phone's address book. Undefined when the user thinks better of it. */
export async function pickContact() {
  const { Contacts } = await import('@capacitor-community/contacts');
  const { contacts } = await Contacts.requestPermissions();
  if (contacts !== 'granted' && contacts !== 'limited') throw new UserError(t('common.contacts_unavailable'));
  const projection = { name: true, phones: true, emails: true };
  const { contact } = await Contacts.pickContact({ projection }).catch(() => ({ contact: undefined }));
  if (!contact) return undefined;
  const texts = (list: (string | null | undefined)[] = []) => list.filter(text => !!text) as string[];
  return {
    name: contact.name?.display ?? '',
    phones: texts(contact.phones?.map(({ number }) => number)),
    emails: texts(contact.emails?.map(({ address }) => address)),
  };
}

import { formatDate, joinTexts } from '@/app/format';
import type { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import type { ListConfig } from '@/components/list/list.component';
import type { DocumentConfiguration, PortalDocument } from './records';

/** How documents are listed. When they were posted is told once the configuration is there and allows it. */
export const documentRows = (configuration: () => DocumentConfiguration | undefined): ListConfig<PortalDocument> => ({
  item: {
    iconLeft: 'cloud-download',
    title: 'name',
    subtitle: ({ type, document_date }) => joinTexts([type, document_date && `(${document_date})`], ' '),
    description: ({ created }) =>
      created && configuration()?.resident_hide_document_date === false
        ? `${t('modules.document.view.created')}: ${formatDate(created)}`
        : '',
    textWrap: true,
  },
});

/** Opens a document of a list, and brings the list up to date once the user is through with it. */
export async function openDocument(nav: Nav, document: PortalDocument): Promise<void> {
  const isRemoved = await nav.modal('document-view', { document }).closed;
  await nav.reload(isRemoved ? document : undefined);
}

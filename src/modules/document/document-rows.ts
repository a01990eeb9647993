import { formatDate, joinTexts } from '@/app/format';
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

import { t } from '@/app/texts';
import type { Field } from '@/components/fields/fields.component';
import type { DocumentType } from './records';

/** What is said of every new document: its name and description, and the directory that it is put into. */
export const textFields: () => Field<{ name: string; description: string }>[] = () => [
  { name: 'name', label: t('modules.document.fields.name'), placeholder: t('modules.document.fields.name_hint') },
  { name: 'description', label: t('modules.document.fields.description'), type: 'textarea' },
];

export const typeField = (types: DocumentType[]): Field<{ id_document_type: number | '' }> => ({
  name: 'id_document_type',
  label: t('modules.document.fields.type'),
  options: types.map(({ id_document_type: code, name: label }) => ({ code, label })),
});

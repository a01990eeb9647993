// Documents and their folders.
import { paged, portalOf, type Api } from './api.ts';
import { paper, type FileRecord } from './files.ts';
import type { Platform } from './platform.ts';

export interface Document {
  id_document: number;
  id_portal: number;
  name: string;
  /** The name of its kind. */
  type: string;
  file: FileRecord;
}

const months = ['janeiro', 'fevereiro', 'março', 'abril', 'maio', 'junho', 'julho', 'agosto', 'setembro', 'outubro'];

const names: Record<string, string[]> = {
  'Convenção e regimento': ['Convenção do condomínio', 'Regimento interno', 'Regras de mudança', 'Regras da piscina'],
  'Atas': ['Ata da assembleia ordinária', 'Ata da eleição do síndico', 'Ata da obra da fachada'],
  'Contratos': ['Contrato dos elevadores', 'Contrato da portaria', 'Seguro do prédio'],
  'Prestação de contas': months.map(month => `Balancete de ${month}`),
  'Plantas': ['Planta da garagem', 'Planta hidráulica', 'Planta elétrica', 'Planta do salão de festas'],
};

export const data = (): Document[] =>
  Object.entries(names)
    .flatMap(([type, all]) => all.map(name => ({ type, name })))
    .map(({ type, name }, i) => ({ id_document: 300 + i, id_portal: 1, name, type, file: paper(name) }));

export function routes(api: Api, { data }: Platform) {
  api.get('/document', c => {
    const { id_portal } = portalOf(c);
    const rows = data.document.filter(document => document.id_portal === id_portal);
    return paged(c, rows, ({ name }) => name);
  });
}

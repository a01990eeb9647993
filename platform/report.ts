// The reports of a portal, as entries of an icon wall. Only its manager has access to them.
import { memberOf, portalOf, type Api } from './api.ts';
import { paper } from './files.ts';
import type { Platform } from './platform.ts';

interface Entry {
  title: string;
  icon: string;
  color: string;
  page: string;
  external?: string;
  params?: { reports: Record<string, { name: string; url: string }> };
}

/**
 * Keys count from one in the order of the names: the second of `documents('A', 'B')` becomes
 * `report_2`. The name also goes to `paper`, whose URL stands beside it, so renaming a report
 * changes what `paper` is asked for.
 */
const documents = (...names: string[]) => ({
  reports: Object.fromEntries(names.map((name, i) => [`report_${i + 1}`, { name, url: paper(name).url }])),
});

export const data = (): Entry[] => [
  {
    title: 'Reservas',
    icon: 'calendar',
    color: '',
    page: 'report-view',
    params: documents('Reservas por espaço', 'Taxas de reserva do ano', 'Cancelamentos'),
  },
  {
    title: 'Moradores',
    icon: 'contacts',
    color: '',
    page: 'report-view',
    params: documents('Lista de moradores', 'Veículos e vagas', 'Animais de estimação'),
  },
  { title: 'Acessos', icon: 'key', color: '', page: 'access-control-report-index' },
  { title: 'Balanço anual', icon: 'pie', color: '#35607f', page: '', external: paper('Balanço anual').url },
];

export function routes(api: Api, { data }: Platform) {
  api.get('/portal/:id/reports', c => {
    const { id_portal } = portalOf(c, Number(c.req.param('id')));
    // The role is the caller's in this portal, not in another one. Whoever isn't its manager gets
    // an empty list and no refusal, so the client has a normal answer without entries.
    return c.json(memberOf(c, id_portal).role === 'manager' ? data.report : []);
  });
}

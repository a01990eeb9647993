// The accounting papers of each month, in folders for the people of the condominium.
import { accessReport, memberOf, moment, portalOf, refusal, signedIn, type Api, type Call } from './api.ts';
import { paper } from './files.ts';
import { bookedMonth } from './financial-summary-ledger.ts';
import { booksOf } from './financial-summary.ts';
import type { Platform } from './platform.ts';

/**
 * One month's folder in one portal. It may hold a file, a link, both or neither, so readers must
 * check for each.
 */
interface Folder {
  id: number;
  id_portal: number;
  year: number;
  /** "01" to "12" */
  month: string;
  can_comment: boolean;
  id_file?: number;
  document_link?: string;
  /** Who has been told of it by e-mail, and who has opened it, when. */
  notified: Record<number, string>;
  /**
   * Keyed by `id_user`, like `notified`; a missing key means that person has not opened it.
   */
  opened: Record<number, string>;
}

/** The newest first. It is on its way to the people; of the one before the papers are still missing. */
export const data = (): Folder[] =>
  Array.from({ length: 13 }, (_, i) => {
    const { year, month: number } = bookedMonth(i);
    const month = String(number).padStart(2, '0');
    const people = i ? [1, 2, 7, 8, 16, 19] : [];
    // The remainders vary what a folder holds: 0 has only a file, 1 has neither, 2 only a link, 3
    // only a file and 4 both. Spreading `false` adds no key. Openings are offset from the notice:
    // for i = 2 the notice is at -60, and the first three people follow at -59, -58 and -57.
    return {
      id: 713 - i,
      id_portal: 1,
      year,
      month,
      // The oldest accounts are closed.
      can_comment: i < 10,
      ...(i !== 1 && i % 3 !== 2 && { id_file: 9000 + i }),
      ...(i !== 1 && i % 3 !== 0 && { document_link: `https://example.com/pastas/${year}-${month}` }),
      notified: Object.fromEntries(people.map(id => [id, moment(-30 * i, '04:10:00')])),
      opened: Object.fromEntries(people.slice(0, 3).map((id, j) => [id, moment(j + 1 - 30 * i, '20:35:00')])),
    };
  });

export function routes(api: Api, { data }: Platform) {
  api.get('/portal/:id/report/digital_accountability', c => {
    const { id_portal } = booksOf(c);
    const isManager = memberOf(c, id_portal).role === 'manager';
    const folders = data.financialSummaryFolders.filter(folder => folder.id_portal === id_portal);
    if (!folders.length) return c.body(null, 204);
    // The two maps are dropped here, so who was told and who opened a folder stays out of the
    // list; managers get that from the access report. Approval needs both the role and a folder
    // still open to comments.
    return c.json(
      folders.map(({ notified: _, opened: __, ...folder }) => ({
        ...folder,
        can_approve: isManager && folder.can_comment,
      })),
    );
  });

  // The gate for the single-folder routes. Employees are refused in any case, and `onlyManager`
  // narrows it to managers. The role is checked before the lookup, so a refused caller gets 403
  // whether or not the folder exists. The result is the stored folder, so writes to its maps
  // persist.
  function findFolder(c: Call, onlyManager = false) {
    const { id_portal } = portalOf(c);
    const { role } = memberOf(c, id_portal);
    if (role === 'employee' || (onlyManager && role !== 'manager'))
      throw refusal(403, 'Você não tem acesso à pasta digital.');
    const folder = data.financialSummaryFolders.find(
      folder => folder.id_portal === id_portal && folder.id === Number(c.req.param('id')),
    );
    if (!folder) throw refusal(404, 'Pasta não encontrada.');
    return folder;
  }

  api.post('/digital-accountability/:id/register-access', c => {
    // `??=` keeps the first opening; later visits leave that time as it is.
    findFolder(c).opened[signedIn(c).id_user] ??= moment(0, '12:00:00');
    return c.body(null, 204);
  });
  api.get('/digital-accountability/:id/file', c => {
    const { id_file, month, year } = findFolder(c);
    // `id_file` only tells whether there is a file: the paper itself is made from the month and
    // year.
    if (!id_file) throw refusal(404, 'Esta pasta não tem arquivo.');
    return c.json(paper(`Pasta digital ${month}-${year}`));
  });

  api.get('/digital-accountability/:id/register-access', c => {
    const { notified, opened } = findFolder(c, true);
    const people = data.users.map(({ id_user, name, email }) => ({
      name,
      email,
      sent: notified[id_user],
      opened: opened[id_user],
    }));
    return c.json(accessReport(people));
  });
  // Sending again overwrites the earlier notice times, while `opened` is left alone. Employees are
  // skipped, in line with `findFolder` refusing them.
  api.post('/digital-accountability/:id/send-notification', c => {
    const { id_portal, notified } = findFolder(c, true);
    for (const { id_user, role } of data.members.filter(member => member.id_portal === id_portal))
      if (role !== 'employee') notified[id_user] = moment(0, '12:00:00');
    return c.body(null, 204);
  });
}

import { type Observable, lastValueFrom } from 'rxjs';
import { UserError, t } from '@/app/texts';
import { SessionEnded } from '@/providers/api.provider';
import { getErrorCode, getErrorMessage, isSessionRefused } from '@/providers/page.provider';
import { type ConnectorLink, connectorLink } from './connector-link';
import type { Pairing, PairingRow } from './pairing';
import type { VendorRecord } from './pairing-config';

/** How an external system, and the platform's list of links to it, are told what to do. */
export interface Commands<Own, Vendor> {
  remove(link: ConnectorLink, row: PairingRow<Own, Vendor>): Observable<unknown>;
  /** Gives the record that has been created. */
  create(own: Own): Observable<Vendor | null>;
  /** Gives the stored link, in a list. */
  pair(link: ConnectorLink): Observable<ConnectorLink[] | null>;
}

export type Phase = 'removing' | 'creating' | 'pairing';

/** More at once can time out in the external system. */
const AT_ONCE = 5;

/**
 * Does what is planned for these rows: removes links, creates records, ties what belongs together. Each row tells what
 * became of it; one that lacks an answer because the connection or the session was lost is as before. After a failure no
 * further phase begins, unless it is a second try: then what fails again holds back only itself. Gives the failure that
 * matters most.
 */
export async function save<Own extends object, Vendor extends VendorRecord>(
  pairing: Pairing<Own, Vendor>,
  planned: PairingRow<Own, Vendor>[],
  group: string,
  commands: Commands<Own, Vendor>,
  { enter = () => {}, isRetry = false }: { enter?: (phase: Phase) => void; isRetry?: boolean } = {},
): Promise<unknown> {
  const rows = planned.filter(({ plan, error }) => plan && !error);
  const chosen = new Map(rows.map(({ own, plan }) => [own, plan]));

  const linkOf = (own: Own, vendor: Vendor) => {
    const link = connectorLink(group, pairing.idOf(own), pairing.idOf(vendor), vendor.unique_id);
    if (!link) throw new UserError(t('modules.pairing.incomplete'));
    return link;
  };
  const remove = async (row: PairingRow<Own, Vendor>) => {
    // A row keeps what it has when the new record can't be paired.
    if (typeof row.plan === 'object') linkOf(row.own, row.plan);
    for (const link of row.links) {
      if (!link.id) throw new UserError(t('modules.pairing.no_link'));
      await answerOf(commands.remove(link, row));
      pairing.update(row.own, ({ links }) => ({ links: links.filter(other => other !== link) }));
    }
    const isDone = row.plan === 'remove';
    pairing.update(row.own, ({ decision }) => ({ isFreed: true, decision: isDone ? undefined : decision }));
  };
  const create = async ({ own }: PairingRow<Own, Vendor>) => {
    const vendor = await answerOf(commands.create(own));
    if (!vendor || !pairing.idOf(vendor)) throw new UserError(t('modules.pairing.incomplete'));
    pairing.addCreated(own, vendor);
    chosen.set(own, vendor);
  };
  const pair = async ({ own }: PairingRow<Own, Vendor>) => {
    const link = linkOf(own, chosen.get(own) as Vendor);
    const stored = await answerOf(commands.pair(link));
    pairing.update(own, () => ({ links: [{ ...link, ...stored?.[0] }], decision: undefined, created: undefined }));
  };

  const phases: [Phase, typeof pair, PairingRow<Own, Vendor>[]][] = [
    ['removing', remove, rows.filter(({ links }) => links.length)],
    ['creating', create, rows.filter(({ plan }) => plan === 'new')],
    ['pairing', pair, rows.filter(({ plan }) => plan !== 'remove')],
  ];
  const failed = new Set<Own>();
  let first: unknown;
  for (const [phase, work, concerned] of phases) {
    enter(phase);
    const open = concerned.filter(({ own }) => !failed.has(own));
    const failure = await fewAtOnce(open, work, ({ own }, error) => {
      failed.add(own);
      if (!isLost(error)) pairing.update(own, () => ({ error: getErrorMessage(error) }));
    });
    if (isLost(failure) || (failure && !isRetry)) return failure;
    first ??= failure;
  }
  return first;
}

export const answerOf = <T>(answer: Observable<T>) => lastValueFrom(answer, { defaultValue: undefined });

/**
 * Settles when all have been worked on. Once the connection or the session is lost no more are begun. Gives the failure that
 * matters most.
 */
export async function fewAtOnce<T>(
  all: T[],
  work: (one: T) => Promise<void>,
  fail: (one: T, error: unknown) => void,
): Promise<unknown> {
  const failures: unknown[] = [];
  const queue = [...all];
  const worker = async () => {
    for (let one = queue.shift(); one; one = queue.shift()) {
      try {
        await work(one);
      } catch (error) {
        failures.push(error);
        fail(one, error);
        if (isLost(error)) queue.length = 0;
      }
    }
  };
  await Promise.all(Array.from({ length: AT_ONCE }, worker));
  return failures.find(isLost) ?? failures[0];
}

/** Whether the connection or the session was lost: that is no fault of what was sent. */
export const isLost = (error: unknown) =>
  error instanceof SessionEnded || isSessionRefused(error) || getErrorCode(error) === 0;

/** What to tell of a save. The rows that have failed may be far away in a long list: the first of them are named. */
export const nameFailures = (text: string, reasons: string[]): string =>
  [text, ...reasons.slice(0, 5), ...(reasons.length > 5 ? ['…'] : [])].join('\n\n');

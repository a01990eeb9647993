// The local platform for development: node platform/main.ts
import { setTimeout } from 'node:timers/promises';
import { fill } from './access-control-integration-fill.ts';
import { startPlatform } from './platform.ts';
import { accounts } from './users.ts';

const { data, url } = await startPlatform({ port: 4300 });
// Without FILL, or with an empty one, this is skipped. The test is on the text, so FILL=0 still
// calls fill, with 0.
if (process.env['FILL']) fill(data, Number(process.env['FILL']));

/**
 * Typed by the keys of accounts, so an account added there without a description here fails the
 * type check.
 */
const about: Record<keyof typeof accounts, string> = {
  resident: 'resident of three portals',
  manager: 'building manager',
  gatekeeper: 'gatekeeper',
  owner: 'owner of listed properties, without a portal',
  newcomer: 'new resident with an incomplete profile',
  lockerMaker: 'maker of smart lockers',
  doorMaker: 'maker of access-control systems',
};
// The app's first build prints a lot: this comes after it, where it is seen.
const app = 'http://localhost:4200';
// A refused connection makes fetch reject, which becomes null and leads to another try after half
// a second, without a limit. Any response ends the wait, even one with an error status.
while (!(await fetch(app).catch(() => null))) await setTimeout(500);
console.log(
  `\nThe app opens at ${app} and talks to the local platform at ${url}.\nSign in as one of these, each with the password "${data.users[0]?.password}":\n`,
);
for (const [account, id] of Object.entries(accounts)) {
  // Padding the names to 27 characters lines up the descriptions. The cast is needed because
  // Object.entries returns its keys as plain strings.
  console.log(
    `  ${data.users.find(({ id_user }) => id_user === id)!.user.padEnd(27)} ${about[account as keyof typeof accounts]}`,
  );
}
console.log(`
  ${app}/#/guest/access-keys/visita-de-hoje is the link of a guest; platform/access-key-guest.ts holds more.`);
/**
 * The account must be among the users, as its token is read without a check.
 */
const tokenOf = (account: keyof typeof accounts) =>
  data.users.find(({ id_user }) => id_user === accounts[account])!.token;
console.log(`
  ${app}/?token=${tokenOf('manager')}&id_portal=1&page=access-control-integration-index
  is how the web portal opens the access-control systems of a condominium, for its manager. Those of portal 1 work with
  zones, of 2 with doors; 3 has a Situator and 5 a SIAM. Started with FILL=1, portal 1 has 1,500 people more.
  With smartlocker-integration-index it opens the smart lockers: those of portal 1 have blocks, those of 3 none.`);
console.log('\n  The makers of these systems open a panel, from which they tie condominiums to the platform:');
for (const [page, account] of [
  ['smartlocker-provider-index', 'lockerMaker'],
  ['access-control-provider-index', 'doorMaker'],
] as const) {
  const { id_provider } = data.providerIntegration.find(({ id_user }) => id_user === accounts[account])!;
  // A provider may have several applications; the one without a portal is used for its panel, and
  // its token goes into the link next to the user's.
  const own = data.applications.find(found => !found.id_portal && found.id_provider === id_provider)!;
  console.log(`  ${app}/?token=${tokenOf(account)}&app_token=${own.token}&id_provider=${id_provider}&page=${page}`);
}
console.log('\nIts data start afresh each time it starts.\n');

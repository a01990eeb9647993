// The local platform for development: node platform/main.ts
import { setTimeout } from 'node:timers/promises';
import { fill } from './access-control-integration-fill.ts';
import { startPlatform } from './platform.ts';
import { accounts } from './users.ts';

const { data, url } = await startPlatform({ port: 4300 });
if (process.env['FILL']) fill(data, Number(process.env['FILL']));

const about: Record<keyof typeof accounts, string> = {
  resident: 'resident of three portals',
  manager: 'building manager',
  gatekeeper: 'gatekeeper',
  owner: 'owner of listed properties, without a portal',
  newcomer: 'new resident with an incomplete profile',
};
// The app's first build prints a lot: this comes after it, where it is seen.
const app = 'http://localhost:4200';
while (!(await fetch(app).catch(() => null))) await setTimeout(500);
console.log(
  `\nThe app opens at ${app} and talks to the local platform at ${url}.\nSign in as one of these, each with the password "${data.users[0]?.password}":\n`,
);
for (const [account, id] of Object.entries(accounts)) {
  console.log(
    `  ${data.users.find(({ id_user }) => id_user === id)!.user.padEnd(20)} ${about[account as keyof typeof accounts]}`,
  );
}
console.log(`
  ${app}/#/guest/access-keys/visita-de-hoje is the link of a guest; platform/invitations.ts holds more.`);
const manager = data.users.find(({ id_user }) => id_user === accounts.manager)!;
console.log(`
  ${app}/?token=${manager.token}&id_portal=1&page=access-control-integration-index
  is how the web portal opens the access-control systems of a condominium, for its manager. Those of portal 1 work with
  zones, of 2 with doors; 3 has a Situator and 5 a SIAM. Started with FILL=1, portal 1 has 1,500 people more.`);
console.log('\nIts data start afresh each time it starts.\n');

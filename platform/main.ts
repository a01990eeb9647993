// The local platform for development: node platform/main.ts
import { startPlatform } from './platform.ts';
import { accounts } from './users.ts';

const { data, url } = await startPlatform({ port: 4300 });

const about: Record<keyof typeof accounts, string> = {
  resident: 'resident of three portals',
  manager: 'building manager',
  gatekeeper: 'gatekeeper',
  owner: 'owner of listed properties, without a portal',
  newcomer: 'new resident with an incomplete profile',
};
console.log(
  `\nThe app opens at http://localhost:4200 and talks to the local platform at ${url}.\nSign in as one of these, each with the password "${data.users[0]?.password}":\n`,
);
for (const [account, id] of Object.entries(accounts)) {
  console.log(
    `  ${data.users.find(({ id_user }) => id_user === id)!.user.padEnd(20)} ${about[account as keyof typeof accounts]}`,
  );
}
console.log('\nIts data start afresh each time it starts.\n');

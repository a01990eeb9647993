import type { Portal, User } from '@/app/records';
import { askReport } from './asked-report';

const person = { id_user: 9, name: 'Ana' };

it.each<[string, boolean | undefined, number[] | undefined, users: number[], ofPerson: number[], units: number[]]>([
  ['who may see everybody', true, [7], [], [9], [3]],
  ['who has units', false, [7, 8], [], [9], [7, 8]],
  ['who has none', false, [], [1], [1], [3]],
  ['of whom the portal says nothing', undefined, [7], [1], [1], [3]],
])('asks for somebody %s', (_, portal_access_control_report_all, units, users, ofPerson, asked) => {
  const user: User = { id_user: 1, name: 'Bia', user: 'bia@example.com', units };
  const secrets = { token: 'a', app_token: 'b', voip_token: 'c', session: 'd' };
  const portal = { permissions: { portal_access_control_report_all } } as Portal;
  const session = { user: { ...user, ...secrets }, portal };
  const filter = { units: asked, logged_user: user };
  expect(askReport({ units: [3] }, session)).toEqual({ portal, filter: { ...filter, users } });
  const isOfPerson = ofPerson[0] === person.id_user;
  expect(askReport({ units: [3] }, session, person)).toEqual({
    portal,
    user: isOfPerson ? person : undefined,
    filter: { ...filter, users: ofPerson },
  });
});

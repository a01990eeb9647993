import { type PortalAdministration, searchAdministration } from './about.provider';

describe('the search among the people who run a portal', () => {
  const person = (id_user: number, name: string) => ({ id_user, name });
  const all: PortalAdministration = {
    manager: person(1, 'Antônio Prado'),
    boardMembers: [person(2, 'Regina Cavalcanti'), person(3, 'Marco Antonio Reis')],
    employees: null,
    providers: ['Sobe & Desce Elevadores', null].map(name => ({ id_provider: 4, id_provider_portal: 5, name: name! })),
  };

  it.each([
    ['', 'Antônio Prado, Regina Cavalcanti, Marco Antonio Reis, Sobe & Desce Elevadores, '],
    ['  ANTÔNIO ', 'Antônio Prado, Marco Antonio Reis'],
    ['antonio r', 'Marco Antonio Reis'],
    ['elevador', 'Sobe & Desce Elevadores'],
    ['zelador', ''],
  ])('for "%s" finds %s', (text, names) => {
    const { manager, boardMembers, employees, providers } = searchAdministration(all, text);
    const found = [...(manager ? [manager] : []), ...boardMembers, ...employees, ...providers];
    expect(found.map(({ name }) => name).join(', ')).toBe(names);
  });

  it('finds no manager in an empty record', () => {
    expect(searchAdministration({ manager: [] as never }, '').manager).toBeUndefined();
  });
});

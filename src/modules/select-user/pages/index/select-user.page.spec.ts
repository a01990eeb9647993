import { TestBed } from '@angular/core/testing';
import { Nav } from '@/app/nav';
import SelectUserPage, { type VendorUser } from './select-user.page';

describe('the picker of an external system', () => {
  const data: VendorUser[] = [
    { name: 'ana Lima', email: 'lima@example.com', division_name: 'Bloco A', documents: { cpf: '123.456.789-09' } },
    { name: 'Zélia', email: 'Z@example.com', documents: null },
    { email: 'sem.nome@example.com' },
    { name: 'Bia Ana', unit_name: '32', documents: { cpf: 98765432100 } },
  ];

  function find(name: string, search: string) {
    TestBed.configureTestingModule({ providers: [{ provide: Nav, useValue: { name } }] });
    const page = TestBed.createComponent(SelectUserPage);
    page.componentRef.setInput('data', data);
    const { search: text, shown } = page.componentInstance as unknown as {
      search: { set(text: string): void };
      shown(): VendorUser[];
    };
    text.set(search);
    return shown().map(user => user.name);
  }

  it.each([
    ['select-user', '', [undefined, 'Bia Ana', 'Zélia', 'ana Lima']],
    ['select-user', '  ', [undefined, 'Bia Ana', 'Zélia', 'ana Lima']],
    ['select-user', 'ANA', ['Bia Ana', 'ana Lima']],
    ['select-user', 'ana ', ['ana Lima']],
    ['select-user', '456.789', ['ana Lima']],
    ['select-user', '98765', ['Bia Ana']],
    ['select-user', 'z@', ['Zélia']],
    ['select-user-unit-1', 'example.com', []],
    ['select-user-unit-1', 'zé', ['Zélia']],
  ])('%s finds for "%s" %j', (name, search, names) => {
    expect(find(name, search)).toEqual(names);
  });
});

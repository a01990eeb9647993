import { computed } from '@angular/core';
import { MessageRecipients } from './recipients';

describe('the recipients of a message', () => {
  const ana = { name: 'Ana Souza', photo: 'ana.jpg' };

  it('are shown exactly as they are sent, whoever joins and leaves', () => {
    const to = new MessageRecipients();
    const text = computed(() => to.toString());
    expect(text()).toBe('');

    to.setManager({ name: 'Marta Reis' });
    to.add('users', 1, ana);
    to.add('users', 2, ana);
    to.add('users', 2, { ...ana, photo: 'new.jpg' });
    // One answer writes an id as a number, another one as a text.
    to.add('users', '2' as unknown as number, ana);
    to.add('portal_groups', 7, { name: 'Torre Norte' });
    to.add('providers', 5, { name: 'Portaria Já' });
    to.add('groups', 3, { name: 'Conselho' });
    expect(text()).toBe('Portaria Já, Conselho, Torre Norte, Ana Souza, Ana Souza, Marta Reis');

    to.remove('users', 1);
    expect(to.record()).toEqual({
      all_users: false,
      manager: true,
      users: [2],
      providers: [5],
      groups: [3],
      portal_groups: [7],
      selecteds: {
        users: [ana, { name: 'Marta Reis' }],
        providers: [{ name: 'Portaria Já' }],
        groups: ['Conselho'],
        portal_groups: ['Torre Norte'],
      },
    });

    to.setAll(true);
    expect(text()).toBe('Portaria Já, Conselho, modules.message.form.to_options.all_users_unit');
    to.setAll(false);
    expect(text()).toBe('Portaria Já, Conselho, Torre Norte, Ana Souza');
    expect(to.record().manager).toBe(false);
  });
});

import { ChangeDetectionStrategy, Component, computed, inject, input, signal, untracked } from '@angular/core';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { searchIn } from '@/app/search';
import { type TextKey, TextPipe, t } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import { MessageRecipients, type RecipientsRecord } from '@/modules/message/recipients';
import type { CanSendTo } from '@/modules/message/records';
import { type AdministrationPerson, type PortalAdministration, withAccount } from '@/providers/about.provider';

interface Row {
  name: string;
  section?: string;
  subtitle?: string;
  photo?: string;
  icon?: string;
  isTicked: () => boolean;
  toggle: () => void;
}

/** The rows of one card. Those of `people` can be ticked together by the first one. */
interface Section {
  rows: Row[];
  people?: AdministrationPerson[];
}

/**
 * Chooses the recipients of a message among those who run the portal and work for it, as far as the user may address
 * them. Every tick changes the recipients at once.
 */
@Component({
  selector: 'message-administration-page',
  imports: [List, SearchPage, TextPipe],
  template: `
    <q-search-page
      [title]="'modules.message.form.to_options.administration' | t"
      [(search)]="search"
      [found]="!!lists().length"
      [confirm]="to().record()"
    >
      @for (rows of lists(); track $index) {
        <q-list [data]="rows" [config]="config" (itemsAction)="$event.row.toggle()" />
      }
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageAdministrationPage {
  readonly to = input.required({ transform: MessageRecipients.of });
  readonly allAdministration = input<PortalAdministration>();
  readonly can_send_to = input<CanSendTo>();
  readonly nav = inject<Nav<RecipientsRecord>>(Nav);

  protected readonly search = signal('');
  protected readonly config: ListConfig<Row> = {
    dividedBy: 'section',
    dividedByLabel: 'section',
    item: {
      title: 'name',
      subtitle: 'subtitle',
      avatar: 'photo',
      iconLeft: ({ icon }) => icon,
      ticked: ({ isTicked }) => isTicked(),
      textWrap: true,
    },
  };

  /** Whom the user may address, and the service providers of whom something was to be asked, to take them out. */
  private readonly offered = computed(() => {
    const { manager, boardMembers, employees, providers, adminUnitUsers } = this.allAdministration() ?? {};
    const allowed = this.can_send_to() ?? {};
    const to = this.to();
    const isChosen = (id: number) => untracked(() => to.has('providers', id));
    const inGroups = (people?: AdministrationPerson[] | null) =>
      withAccount(people).filter(({ groups }) =>
        groups?.some(({ id_group }) => allowed.groups?.some(id => isSameId(id, id_group))),
      );
    return {
      manager: allowed.manager && manager?.name ? [manager] : [],
      boardMembers: inGroups(boardMembers),
      providers: (providers ?? []).filter(
        ({ id_provider_portal: id }) => allowed.providers?.some(other => isSameId(other, id)) || isChosen(id),
      ),
      adminUnitUsers: allowed.adminUnitUsers ? withAccount(adminUnitUsers) : [],
      employees: inGroups(employees),
    };
  });

  private readonly sections = computed((): Section[] => {
    const find = <T extends { name: string }>(list: T[]) => searchIn(list, this.search(), ({ name }) => name);
    const { manager, boardMembers, providers, adminUnitUsers, employees } = this.offered();
    return [
      { rows: find(manager).map(person => this.toManager(person)) },
      this.toSection('modules.message.index.nomenclature.boardmembers', find(boardMembers)),
      {
        rows: find(providers).map(({ id_provider_portal: id, name, photo, activities }) => ({
          name,
          photo,
          section: t('modules.message.index.nomenclature.providers'),
          subtitle: activities
            ?.filter(({ inactivated_at }) => !inactivated_at)
            .map(({ activitie }) => activitie)
            .join(', '),
          isTicked: () => this.to().has('providers', id),
          toggle: () => this.to().toggle('providers', id, { name, photo }),
        })),
      },
      {
        rows: find(adminUnitUsers).map(person => ({
          ...this.toRow(person),
          section: t('modules.message.index.nomenclature.admin_unit_users'),
          subtitle: person.unit,
        })),
      },
      this.toSection('modules.message.index.nomenclature.employees', find(employees)),
    ].filter(({ rows }) => rows.length);
  });

  /** The rows of each card. People who are addressed by their groups, all of them, need none. */
  protected readonly lists = computed(() =>
    this.sections().map(({ rows, people }) => {
      const isWhole = !this.search() && people?.every(person => this.isInGroup(person));
      return isWhole ? rows.slice(0, 1) : rows;
    }),
  );

  private toManager(manager: AdministrationPerson): Row {
    const { name, photo, title } = manager;
    const isTicked = () => this.to().record().manager;
    return { name, photo, subtitle: title, isTicked, toggle: () => this.to().setManager(isTicked() ? null : manager) };
  }

  private toSection(title: TextKey, people: AdministrationPerson[]): Section {
    const all = {
      name: t(title),
      icon: 'people',
      isTicked: () => people.every(person => this.isTicked(person)),
      toggle: () => this.toggle(people, !this.search()),
    };
    return { people, rows: people.length ? [all, ...people.map(person => this.toRow(person))] : [] };
  }

  private toRow(person: AdministrationPerson): Row {
    const { name, photo, groups } = person;
    return {
      name,
      photo,
      subtitle: groups?.map(group => group.name).join(', '),
      isTicked: () => this.isTicked(person),
      toggle: () => this.toggle([person]),
    };
  }

  private isTicked(person: AdministrationPerson) {
    return this.to().has('users', person.id_user) || this.isInGroup(person);
  }

  private isInGroup({ groups }: AdministrationPerson) {
    return !!groups?.some(({ id_group }) => this.to().has('groups', id_group));
  }

  private toggle(people: AdministrationPerson[], byGroups = false) {
    if (people.every(person => this.isTicked(person))) return this.remove(people);
    for (const person of people) {
      if (byGroups) person.groups?.forEach(group => this.to().add('groups', group.id_group, group));
      else if (!this.isTicked(person)) this.to().add('users', person.id_user, person);
    }
  }

  /** Whoever was addressed by a group together with them stays, without the group. */
  private remove(people: AdministrationPerson[]) {
    const to = this.to();
    const ids = people.map(({ id_user }) => id_user);
    ids.forEach(id => to.remove('users', id));
    const groups = people.flatMap(person => person.groups ?? []).filter(({ id_group }) => to.has('groups', id_group));
    groups.forEach(({ id_group }) => to.remove('groups', id_group));
    const { boardMembers, employees } = this.offered();
    for (const other of [...boardMembers, ...employees]) {
      const wasIn = other.groups?.some(({ id_group }) => groups.some(group => isSameId(group.id_group, id_group)));
      if (wasIn && !ids.includes(other.id_user) && !this.isInGroup(other)) to.add('users', other.id_user, other);
    }
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { forkJoin } from 'rxjs';
import { unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Portal, ResponsibleUnit } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { searchIn } from '@/app/search';
import { TextPipe } from '@/app/texts';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import { MessageRecipients } from '@/modules/message/recipients';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { DivisionProvider } from '@/providers/structure.provider';
import { MessageDivision, type Resident, residentConfig } from './message-division.component';

/**
 * Chooses residents and whole divisions as the recipients of a message. Every tick changes the recipients at once.
 *
 * With `only_from_responsible` it offers those who are responsible for the units that the user knows of, and only their
 * ids are written, into the very list that `to` has as its `users`.
 */
@Component({
  selector: 'message-residents-page',
  imports: [InfiniteScroll, List, MessageDivision, SearchPage, TextPipe],
  templateUrl: './message-residents.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageResidentsPage {
  readonly portal = input.required<Pick<Portal, 'id_portal'>>();
  readonly to = input<Partial<MessageRecipients>>(new MessageRecipients());
  readonly without_division = input(false);
  readonly only_from_responsible = input(false);
  readonly nav = inject(Nav<Partial<MessageRecipients>>);

  protected readonly search = signal('');
  protected readonly divisions = load(
    id_portal => this.divisionProvider.findAll(id_portal),
    () => (this.only_from_responsible() ? undefined : this.portal().id_portal),
  );
  protected readonly recipients = computed(() => MessageRecipients.of(this.to()));

  /** Whom a search has found, whatever their division. */
  protected readonly residents = signal<Resident[]>([]);
  protected readonly params = computed(() => ({ id_portal: this.portal().id_portal, name: this.search() }));
  /** A division stands for its residents. */
  protected readonly isTicked = (resident: Resident) =>
    this.recipients().has('users', resident.id_user) || !!this.chosenDivisions(resident).length;
  protected readonly config = residentConfig(this.isTicked, ({ units }) => units?.map(unitLabel).join(', '));

  protected readonly responsibles = computed(() => {
    const units = this.session.portal()?.units_with_user_responsible ?? [];
    return searchIn(units, this.search(), ({ name }) => name).filter(({ id_division }) => id_division);
  });
  private readonly ids = linkedSignal(() => [...(this.to().users ?? [])]);
  protected readonly responsibleConfig: ListConfig<ResponsibleUnit> = {
    dividedBy: 'id_division',
    dividedByLabel: 'division',
    item: {
      title: 'name',
      subtitle: 'unit',
      avatar: 'photo',
      ticked: ({ id_user }) => this.ids().some(id => isSameId(id, id_user)),
      textWrap: true,
    },
  };

  private readonly api = inject(ApiProvider);
  private readonly divisionProvider = inject(DivisionProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);

  protected async toggle(resident: Resident) {
    const to = this.recipients();
    const divisions = this.chosenDivisions(resident);
    if (!divisions.length) return to.toggle('users', resident.id_user, resident);
    // Whoever was addressed by a division together with them stays, without the division.
    const others = await this.pageProvider.waitFor(forkJoin(divisions.map(id => this.getResidents(id))));
    if (!others) return;
    divisions.forEach(id => to.remove('portal_groups', id));
    others.flat().forEach(other => other && to.add('users', other.id_user, other));
    to.remove('users', resident.id_user);
  }

  protected toggleId(id: number) {
    const users = this.to().users!;
    const index = users.findIndex(user => isSameId(user, id));
    if (index < 0) users.push(id);
    else users.splice(index, 1);
    this.ids.set([...users]);
  }

  /** The divisions by which a resident is addressed. */
  private chosenDivisions({ units }: Resident) {
    const ids = new Set(units?.map(({ id_division }) => id_division));
    return [...ids].filter(id => this.recipients().has('portal_groups', id));
  }

  private getResidents(id_division: number) {
    const { id_portal } = this.portal();
    return this.api.get<Resident[] | null>('users/active', { id_portal, id_division, all: true });
  }
}

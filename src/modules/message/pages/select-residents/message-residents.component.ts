import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { forkJoin } from 'rxjs';
import { unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { List } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import type { MessageRecipients } from '@/modules/message/recipients';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { DivisionProvider } from '@/providers/structure.provider';
import { MessageDivision, type Resident, residentConfig } from './message-division.component';

/** Chooses among all residents, by name or with their whole division. */
@Component({
  selector: 'message-residents',
  imports: [InfiniteScroll, List, MessageDivision, SearchPage, TextPipe],
  template: `
    <q-search-page
      [title]="'modules.message.form.to_options.users_unit' | t"
      [(search)]="search"
      [empty]="'modules.message.select-residents.empty' | t"
      [found]="!!search() || !!divisions.value()"
      [of]="divisions"
      [result]="to().record()"
      [confirm]="to().record()"
    >
      @if (search()) {
        <q-infinite-scroll api="users/active" [params]="params()" [(rows)]="residents" [search]="search()">
          <q-list [data]="residents()" [config]="config" (itemsAction)="toggle($event.row)" />
        </q-infinite-scroll>
      }
      <div [hidden]="search()">
        @for (division of divisions.value(); track division.id_division) {
          <message-division
            [division]="division"
            [id_portal]="id_portal()"
            [selectable]="wholeDivisions()"
            [to]="to()"
            [isTicked]="isTicked"
            (toggled)="toggle($event)"
          />
        }
      </div>
    </q-search-page>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageResidents {
  readonly id_portal = input.required<number>();
  readonly to = input.required<MessageRecipients>();
  /** Whether divisions can be chosen as a whole. */
  readonly wholeDivisions = input.required<boolean>();

  protected readonly search = signal('');
  protected readonly divisions = load(() => this.divisionProvider.findAll(this.id_portal()));

  /** Whom a search has found, whatever their division. */
  protected readonly residents = signal<Resident[]>([]);
  protected readonly params = computed(() => ({ id_portal: this.id_portal(), name: this.search() }));
  /** A division stands for its residents. */
  protected readonly isTicked = (resident: Resident) =>
    this.to().has('users', resident.id_user) || !!this.chosenDivisions(resident).length;
  protected readonly config = residentConfig(this.isTicked, ({ units }) => units?.map(unitLabel).join(', '));

  private readonly api = inject(ApiProvider);
  private readonly divisionProvider = inject(DivisionProvider);
  private readonly pageProvider = inject(PageProvider);

  protected async toggle(resident: Resident) {
    const to = this.to();
    const divisions = this.chosenDivisions(resident);
    if (!divisions.length) return to.toggle('users', resident.id_user, resident);
    // Whoever was addressed by a division together with them stays, without the division.
    const others = await this.pageProvider.waitFor(forkJoin(divisions.map(id => this.getResidents(id))));
    if (!others) return;
    divisions.forEach(id => to.remove('portal_groups', id));
    others.flat().forEach(other => to.add('users', other.id_user, other));
    to.remove('users', resident.id_user);
  }

  /** The divisions by which a resident is addressed. */
  private chosenDivisions({ units }: Resident) {
    const ids = new Set(units?.map(({ id_division }) => id_division));
    return [...ids].filter(id => this.to().has('portal_groups', id));
  }

  private getResidents(id_division: number) {
    return this.api.getAll<Resident>('users/active', { id_portal: this.id_portal(), id_division, all: true });
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import type { ResponsibleUnit } from '@/app/records';
import { searchIn } from '@/app/search';
import { TextPipe } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import type { MessageRecipients } from '@/modules/message/recipients';
import { SessionProvider } from '@/providers/session.provider';

/** Chooses among those who are responsible for the units that the user knows of. */
@Component({
  selector: 'message-responsibles',
  imports: [List, SearchPage, TextPipe],
  template: `
    <q-search-page
      [title]="'modules.message.form.to_options.users_unit' | t"
      [(search)]="search"
      [empty]="'modules.message.select-residents.empty' | t"
      [found]="!!people().length"
      [result]="to().record()"
      [confirm]="to().record()"
    >
      <q-list [data]="people()" [config]="config" (itemsAction)="toggle($event.row)" />
    </q-search-page>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageResponsibles {
  readonly to = input.required<MessageRecipients>();

  protected readonly search = signal('');
  protected readonly people = computed(() => {
    const units = this.session.portal()?.units_with_user_responsible ?? [];
    return searchIn(units, this.search(), ({ name }) => name).filter(({ id_division }) => id_division);
  });
  protected readonly config: ListConfig<ResponsibleUnit> = {
    dividedBy: 'id_division',
    dividedByLabel: 'division',
    item: {
      title: 'name',
      subtitle: 'unit',
      avatar: 'photo',
      ticked: ({ id_user }) => this.to().has('users', id_user!),
      textWrap: true,
    },
  };

  private readonly session = inject(SessionProvider);

  protected toggle(person: ResponsibleUnit) {
    this.to().toggle('users', person.id_user!, person);
  }
}

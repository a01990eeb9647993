import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { searchIn } from '@/app/search';
import { TextPipe } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import type { AdministrationPerson } from '@/providers/about.provider';

/** Chooses who is responsible for a message, among the people of one group. Hands back the person. */
@Component({
  selector: 'message-select-responsible-page',
  imports: [List, SearchPage, TextPipe],
  template: `
    <q-search-page
      [title]="'modules.message.actions.action.set_responsible' | t"
      [(search)]="search"
      [found]="!!found().length"
      [empty]="'modules.billing.index.empty' | t"
    >
      <q-list [caption]="group()" [data]="found()" [config]="config" (itemsAction)="nav.close($event.row)" />
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageSelectResponsiblePage {
  /** The group's name and its people. */
  readonly group = input('');
  readonly people = input<AdministrationPerson[]>([]);
  /** Who is responsible so far. */
  readonly selected = input<number>();
  readonly nav = inject<Nav<AdministrationPerson>>(Nav);

  protected readonly search = signal('');
  protected readonly found = computed(() => searchIn(this.people(), this.search(), ({ name }) => name));
  protected readonly config: ListConfig<AdministrationPerson> = {
    item: {
      title: 'name',
      subtitle: ({ title, groups }) => title || groups?.map(({ name }) => name).join(', '),
      avatar: 'photo',
      iconRight: ({ id_user }) => isSameId(id_user, this.selected()) && 'checkmark-circle',
      textWrap: true,
    },
  };
}

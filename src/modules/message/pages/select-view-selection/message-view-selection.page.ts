import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { searchIn } from '@/app/search';
import { type TextKey, TextPipe, t } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import { MessageRecipients, type RecipientEntry } from '@/modules/message/recipients';

interface Row extends RecipientEntry {
  section: string;
  icon?: string;
}

/** Shows to whom a new message goes. */
@Component({
  selector: 'message-view-selection-page',
  imports: [List, SearchPage, TextPipe],
  template: `
    <q-search-page
      [title]="'modules.message.form.to_options.see_selection' | t"
      [(search)]="search"
      [found]="!!rows().length"
    >
      <q-list [data]="rows()" [config]="config" />
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageViewSelectionPage {
  readonly to = input.required({ transform: MessageRecipients.of });

  protected readonly search = signal('');
  protected readonly config: ListConfig<Row> = {
    dividedBy: 'section',
    dividedByLabel: 'section',
    item: { title: 'name', avatar: 'photo', iconLeft: ({ icon }) => icon, textWrap: true },
  };

  protected readonly rows = computed(() => {
    const { all_users, selecteds } = this.to().record();
    const find = (section: TextKey, entries: RecipientEntry[], icon?: string) =>
      searchIn(entries, this.search(), ({ name }) => name).map((entry): Row => ({
        ...entry,
        section: t(section),
        icon,
      }));
    const named = (names: string[]) => names.map(name => ({ name }));
    const users = 'modules.message.index.nomenclature.users';
    return [
      ...find('modules.message.index.nomenclature.providers', selecteds.providers),
      ...find('modules.message.index.nomenclature.divisions', named(selecteds.portal_groups), 'business'),
      ...find('modules.message.index.nomenclature.groups', named(selecteds.groups), 'people'),
      // That everybody gets the message is said whatever is searched.
      ...(all_users
        ? [{ name: t('modules.message.form.to_options.all_users_unit'), section: t(users), icon: 'people' }]
        : find(users, selecteds.users)),
    ];
  });
}

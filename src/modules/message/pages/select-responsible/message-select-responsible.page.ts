import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { normalizeString } from '@/app/search';
import { TextPipe } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import type { AdministrationPerson } from '@/providers/about.provider';

/** Chooses who is responsible for a message, among the people of one group. Hands back the person. */
@Component({
  selector: 'message-select-responsible-page',
  imports: [Empty, Header, IonContent, List, TextPipe],
  template: `
    <q-header [title]="'modules.message.actions.action.set_responsible' | t" [(search)]="search" />
    <ion-content>
      @if (found().length) {
        <q-list [data]="found()" [config]="config" (itemsAction)="nav.close($event.row)" />
      } @else if (search()) {
        <q-empty icon="search" [text]="'common.empty_search' | t" />
      } @else {
        <q-empty icon="happy" [text]="'modules.billing.index.empty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageSelectResponsiblePage {
  /** The group's name and its people. */
  readonly group = input('');
  readonly people = input<AdministrationPerson[]>([]);
  /** Who is responsible so far. */
  readonly selected = input<number>();
  readonly nav = inject(Nav<AdministrationPerson>);

  protected readonly search = signal('');
  protected readonly found = computed(() => {
    const text = normalizeString(this.search());
    return this.people()
      .filter(({ name }) => normalizeString(name).includes(text))
      .map(person => ({ ...person, group: this.group() }));
  });
  protected readonly config: ListConfig<AdministrationPerson & { group: string }> = {
    dividedBy: 'group',
    dividedByLabel: 'group',
    item: {
      title: 'name',
      subtitle: ({ title, groups }) => title || groups?.map(({ name }) => name).join(', '),
      avatar: 'photo',
      iconRight: ({ id_user }) => id_user === this.selected() && 'checkmark-circle',
      textWrap: true,
    },
  };
}

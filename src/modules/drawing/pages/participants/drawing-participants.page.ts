import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Nav } from '@/app/nav';
import { searchIn } from '@/app/search';
import type { Option } from '@/components/fields/fields.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';

/** Chooses the blocks or the units that take part in a draw. Hands back their codes. */
@Component({
  selector: 'drawing-participants-page',
  imports: [List, SearchPage],
  template: `
    <q-search-page [title]="title()" [(search)]="search" [found]="!!found().length" [confirm]="ids()">
      <q-list [data]="found()" [config]="config" (itemsAction)="toggle($event.row)" />
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DrawingParticipantsPage {
  readonly title = input('');
  readonly options = input.required<Option[]>();
  readonly chosen = input<Option['code'][]>([]);
  readonly nav = inject(Nav<Option['code'][]>);

  protected readonly search = signal('');
  protected readonly found = computed(() => searchIn(this.options(), this.search(), ({ label }) => label));
  protected readonly ids = linkedSignal(() => this.chosen());
  protected readonly config: ListConfig<Option> = {
    item: { title: 'label', ticked: ({ code }) => this.ids().includes(code), textWrap: true },
  };

  protected toggle({ code }: Option) {
    this.ids.update(ids => (ids.includes(code) ? ids.filter(id => id !== code) : [...ids, code]));
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Nav } from '@/app/nav';
import { searchIn } from '@/app/search';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';

/** A block or a unit. */
interface Participant {
  code: number;
  label: string;
}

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
  readonly options = input.required<Participant[]>();
  readonly chosen = input<number[]>([]);
  readonly nav = inject<Nav<number[]>>(Nav);

  protected readonly search = signal('');
  protected readonly found = computed(() => searchIn(this.options(), this.search(), ({ label }) => label));
  protected readonly ids = linkedSignal(() => this.chosen());
  protected readonly config: ListConfig<Participant> = {
    item: { title: 'label', ticked: ({ code }) => this.ids().includes(code), textWrap: true },
  };

  protected toggle({ code }: Participant) {
    this.ids.update(ids => (ids.includes(code) ? ids.filter(id => id !== code) : [...ids, code]));
  }
}

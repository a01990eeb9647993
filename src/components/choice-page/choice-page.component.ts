import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import { type ListConfig, ListPage } from '../list-page/list-page.component';

/**
 * A whole page on which the user chooses among the platform's records: one, which a tap hands back at once, or several,
 * which are ticked and confirmed. What was chosen before stays chosen until the user takes it out, also while its row is
 * not loaded. The records are searched by the platform.
 */
@Component({
  selector: 'q-choice-page',
  imports: [ListPage],
  template: `
    <q-list-page
      [title]="title()"
      [api]="api()"
      [params]="query()"
      [(search)]="search"
      [rows]="rows()"
      (rowsChange)="take($event)"
      [config]="listConfig()"
      [split]="split()"
      [empty]="empty()"
      [result]="closing() ? result() : undefined"
      [confirm]="result()"
      (itemsAction)="choose($event.row)"
    />
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoicePage<T extends object> {
  readonly title = input.required<string>();
  readonly api = input.required<string>();
  readonly params = input<object>({});
  /** The name of the parameter that carries the search. */
  readonly searchedBy = input('name');
  readonly config = input.required<ListConfig<T>>();
  /** As in `q-list-page`: a tap on any of them chooses the record. */
  readonly split = input((row: T): T[] => [row]);
  readonly empty = input(t('common.empty'));

  readonly multiple = input(false);
  /** What tells the records apart; `chosen` has it of those that were chosen before. */
  readonly idOf = input.required<(row: T) => string>();
  readonly chosen = input<string[]>([]);
  /** What the page hands back of a record, of which only the id may be known. */
  readonly toResult = input.required<(id: string, row?: T) => unknown>();
  /** Whether a step back hands back the choice too. */
  readonly closing = input(false, { transform: booleanAttribute });
  /** A record that the user has just added to several. */
  readonly added = output<T>();

  protected readonly nav = inject(Nav);
  protected readonly search = signal('');
  protected readonly query = computed(() => ({ ...this.params(), [this.searchedBy()]: this.search() }));
  protected readonly rows = signal<T[]>([]);
  /** Every record that has been loaded, also those that a later search leaves out. */
  private readonly seen = signal(new Map<string, T>());
  private readonly ids = linkedSignal(() => this.chosen());
  protected readonly result = computed(() => this.ids().map(id => this.toResult()(id, this.seen().get(id))));
  protected readonly listConfig = computed<ListConfig<T>>(() => {
    const { item, ...groups } = this.config();
    const ticked = (row: T) => this.ids().includes(this.idOf()(row));
    return { ...groups, item: this.multiple() ? { ...item, ticked } : item };
  });

  protected take(rows: T[]): void {
    this.rows.set(rows);
    this.seen.update(seen => new Map([...seen, ...rows.map(row => [this.idOf()(row), row] as const)]));
  }

  protected choose(row: T): void {
    const id = this.idOf()(row);
    if (!this.multiple()) {
      this.ids.set([id]);
      return void this.nav.close(this.result());
    }
    if (this.ids().includes(id)) return this.ids.update(ids => ids.filter(other => other !== id));
    this.ids.update(ids => [...ids, id]);
    this.added.emit(row);
  }
}

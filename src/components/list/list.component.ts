import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input, signal } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { Nav } from '../../app/nav';
import { EventProvider } from '../../providers/event.provider';
import type { ListConfig, ListTap } from './list-config';
import { ListRow } from './list-row.component';

export type { ListConfig, ListItemConfig, ListTap } from './list-config';

/**
 * Rows in one look: `<q-list [data]="bills()" [config]="config" (itemsAction)="open($event.row)" />`. They can be
 * tapped when the page listens for it, or when it is open as a picker: a tap then closes it with the row.
 */
@Component({
  selector: 'q-list',
  imports: [ListRow],
  template: `
    @for (group of groups(); track group.key) {
      @if (group.caption) {
        <h2 class="caption">{{ group.caption }}</h2>
      }
      @for (row of group.rows; track $index) {
        <q-list-row
          [row]="row"
          [config]="config().item"
          [changed]="changed()"
          [active]="active()"
          (tapped)="tap($event)"
        />
      }
    }
  `,
  styleUrl: './list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class List<T extends object> {
  readonly data = input.required<readonly T[] | null | undefined>();
  readonly config = input.required<ListConfig<T>>();
  /** Hands the tapped row back to the page's opener: the page passes its input `list-mode-selector` on. */
  readonly picker = input(false, { transform: Boolean });

  private readonly taps = new Subject<ListTap<T>>();
  readonly itemsAction = outputFromObservable(this.taps);

  /** Changes when rows may have been changed in place. */
  protected readonly changed = computed(() => ({ data: this.data(), count: this.reloads() }));
  protected readonly groups = computed(() => {
    this.changed();
    return group(this.data() ?? [], this.config());
  });

  private readonly reloads = signal(0);
  private readonly nav = inject(Nav);

  constructor() {
    inject(DestroyRef).onDestroy(
      inject(EventProvider).subscribe('List:reload', () => this.reloads.update(count => count + 1)),
    );
  }

  protected active() {
    return this.picker() || this.taps.observed;
  }

  protected tap(tap: ListTap<T>) {
    if (this.picker()) void this.nav.close(tap.row);
    else this.taps.next(tap);
  }
}

/** Groups in the order of their first rows, those with whole numbers as their key before them in the numbers' order. */
function group<T>(rows: readonly T[], { dividedBy, dividedByLabel }: ListConfig<T>) {
  const groups: Record<string, { key: string; caption: unknown; rows: T[] }> = {};
  for (const row of rows) {
    const value = dividedBy && row[dividedBy];
    const key = String(value ?? '');
    groups[key] ??= {
      key,
      caption: (dividedByLabel && row[dividedByLabel]) || (key && `${dividedBy}: ${key}`),
      rows: [],
    };
    groups[key].rows.push(row);
  }
  return Object.values(groups);
}

import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { Nav } from '@/app/nav';
import type { ListConfig, ListTap, Value } from './list-config';
import { ListRow } from './list-row.component';

export type { ListConfig, ListItemConfig, ListTap } from './list-config';

const BLOCK = 8;

/**
 * Rows in one look: `<q-list [data]="bills()" [config]="config" (itemsAction)="open($event.row)" />`. They can be
 * tapped when the page listens for it, or when it is open as a picker: a tap then closes it with the row.
 */
@Component({
  selector: 'q-list',
  imports: [ListRow, NgTemplateOutlet],
  template: `
    <ng-template #rows let-block>
      <div class="block" role="list" [style.contain-intrinsic-height]="'auto ' + block.rows.length * ROW_HEIGHT + 'px'">
        @if (block.caption) {
          <div role="listitem">
            <h2>{{ block.caption }}</h2>
          </div>
        }
        @for (row of block.rows; track $index) {
          <q-list-row [row]="row" [config]="config().item" [active]="active(row)" (tapped)="tap($event)" />
        }
      </div>
    </ng-template>
    @if (caption() && blocks().length) {
      <h2>{{ caption() }}</h2>
    }
    @for (block of blocks(); track block.key) {
      @if (first.has(block.key)) {
        <ng-container [ngTemplateOutlet]="rows" [ngTemplateOutletContext]="{ $implicit: block }" />
      } @else {
        @defer (on viewport) {
          <ng-container [ngTemplateOutlet]="rows" [ngTemplateOutletContext]="{ $implicit: block }" />
        } @placeholder {
          <div class="ahead" [style.height.px]="block.rows.length * ROW_HEIGHT"></div>
        }
      }
    }
  `,
  styleUrl: './list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class List<T extends object> {
  readonly data = input.required<readonly T[] | null | undefined>();
  readonly config = input.required<ListConfig<T>>();
  /** Stands above the rows. Those in groups have captions of their own: `dividedBy`. */
  readonly caption = input<string>();
  /** Hands the tapped row back to the page's opener: the page passes its input `list-mode-selector` on. */
  readonly picker = input(false, { transform: Boolean });
  /** Which rows can be tapped where somebody listens. */
  readonly tappable = input<Value<T, boolean>>(true);

  protected readonly ROW_HEIGHT = 66;
  private readonly taps = new Subject<ListTap<T>>();
  readonly itemsAction = outputFromObservable(this.taps);

  /** The blocks that are drawn at once, and stay drawn when others come in above them. */
  protected readonly first = new Set<string>();
  /** Rows are drawn block by block, as the user comes near them. They stay in theirs when others join a group above. */
  protected readonly blocks = computed(() => {
    let before = 0;
    return group(this.data() ?? [], this.config()).flatMap(({ name, caption, rows }) =>
      Array.from({ length: Math.ceil(rows.length / BLOCK) }, (_, i) => {
        const block = { key: `${name} ${i}`, caption: i ? '' : caption, rows: rows.slice(i * BLOCK, (i + 1) * BLOCK) };
        if (!before || before + block.rows.length <= BLOCK) this.first.add(block.key);
        before += block.rows.length;
        return block;
      }),
    );
  });

  private readonly nav = inject(Nav);

  protected active(row: T) {
    const tappable = this.tappable();
    return this.picker() || (this.taps.observed && (typeof tappable === 'function' ? tappable(row) : tappable));
  }

  protected tap(tap: ListTap<T>) {
    if (this.picker()) void this.nav.close(tap.row);
    else if (this.active(tap.row)) this.taps.next(tap);
  }
}

/**
 * Groups in the order of their first rows, those with whole numbers as their key before them in the numbers' order. Rows
 * without a caption come first: anywhere else they would seem to belong to the one above them.
 */
function group<T>(rows: readonly T[], { dividedBy, dividedByLabel }: ListConfig<T>) {
  const groups: Record<string, { name: string; caption: unknown; rows: T[] }> = {};
  for (const row of rows) {
    const value = dividedBy && row[dividedBy];
    const name = String(value ?? '');
    groups[name] ??= {
      name,
      caption: (dividedByLabel && row[dividedByLabel]) || (name && `${dividedBy}: ${name}`),
      rows: [],
    };
    groups[name].rows.push(row);
  }
  return Object.values(groups).sort((a, b) => Number(!!a.caption) - Number(!!b.caption));
}

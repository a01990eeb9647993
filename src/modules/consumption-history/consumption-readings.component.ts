import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { formatDate, formatMoney } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { FilesProvider } from '@/providers/files.provider';
import type { ConsumptionReading } from './records';

/** What a meter showed month by month, with the photos that were taken of it. */
@Component({
  selector: 'consumption-readings',
  imports: [IonIcon, TextPipe],
  template: `
    <table>
      <thead>
        <tr>
          <th>{{ 'common.month' | t }}</th>
          @for (column of columns; track column) {
            <th>{{ column }}</th>
          }
        </tr>
      </thead>
      <tbody>
        @for (row of rows(); track $index) {
          <tr>
            <th>
              @if (row.reading.image) {
                <button type="button" (click)="openImage(row.reading)">
                  {{ row.reading.month }} <ion-icon name="image" aria-hidden="true" />
                </button>
              } @else {
                {{ row.reading.month }}
              }
            </th>
            @for (cell of row.cells; track $index) {
              <td [attr.data-column]="columns[$index]">{{ cell }}</td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }
    table {
      width: 100%;
      background: var(--surface);
      font-size: min(0.8rem, 3.5cqi);
      font-variant-numeric: tabular-nums;
    }
    th,
    td {
      height: 44px;
      padding: 0 4px;
      text-align: end;
      border-bottom: 1px solid var(--line);
    }
    thead th {
      color: var(--ink-soft);
      font-weight: 500;
    }
    td:last-child,
    thead th:last-child {
      padding-inline-end: 12px;
    }
    th:first-child {
      padding-inline-start: 12px;
      text-align: start;
    }
    button {
      height: 100%;
      padding: 0;
      color: var(--primary-ink);
      font: inherit;
      background: none;
    }
    ion-icon {
      vertical-align: -2px;
    }
    /* In large letters each month is a block of its own. */
    @container (width < 20rem) {
      table {
        font-size: 0.8rem;
      }
      thead {
        display: none;
      }
      tr {
        display: block;
        padding: 8px 12px;
        border-bottom: 1px solid var(--line);
      }
      th:first-child,
      td:nth-child(n) {
        display: flex;
        justify-content: space-between;
        height: auto;
        padding: 4px 0;
        border: 0;
      }
      td::before {
        content: attr(data-column);
        color: var(--ink-soft);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsumptionReadings {
  readonly readings = input.required<ConsumptionReading[]>();

  protected readonly columns = (['previous', 'current', 'measure', 'reading_date'] as const).map(name =>
    t(`modules.consumption-history.index.list.table.${name}`),
  );
  protected readonly rows = computed(() =>
    this.readings().map(reading => ({
      reading,
      cells: [
        formatMoney(reading.reading_previous, 3),
        formatMoney(reading.reading_current, 3),
        formatMoney(reading.quantity),
        formatDate(reading.reading_date),
      ],
    })),
  );

  private readonly filesProvider = inject(FilesProvider);

  protected openImage({ year, month, image }: ConsumptionReading) {
    return this.filesProvider.openGallery([{ name: `${year}-${month}`, url: image!, is_image: true }]);
  }
}

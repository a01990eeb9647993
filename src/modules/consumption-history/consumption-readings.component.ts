import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { formatDate, formatMoney } from '@/app/format';
import { TextPipe } from '@/app/texts';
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
          <th>{{ 'modules.consumption-history.index.list.table.previous' | t }}</th>
          <th>{{ 'modules.consumption-history.index.list.table.current' | t }}</th>
          <th>{{ 'modules.consumption-history.index.list.table.measure' | t }}</th>
          <th>{{ 'modules.consumption-history.index.list.table.reading_date' | t }}</th>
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
              <td>{{ cell }}</td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
  styles: `
    table {
      width: 100%;
      background: var(--surface);
      font-size: min(0.85rem, 3.3vw);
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
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsumptionReadings {
  readonly readings = input.required<ConsumptionReading[]>();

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

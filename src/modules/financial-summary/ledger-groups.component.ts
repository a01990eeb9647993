import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonList } from '@ionic/angular/ion-list';
import { MoneyPipe } from '@/app/format';
import { TextPipe } from '@/app/texts';
import type { GeneralLedgerGroup } from './ledger';

/** A part of an account as its chart and its row show it. */
export interface GroupRow {
  group: GeneralLedgerGroup;
  color: string;
  /** Its part of the whole: "12,35%". */
  share: string;
  /** Taken out of the chart. */
  hidden: boolean;
}

/** What an account consists of. The tag of a row takes it out of the chart, and puts it back. */
@Component({
  selector: 'q-ledger-groups',
  imports: [IonIcon, IonList, MoneyPipe, TextPipe],
  template: `
    <ion-list>
      @for (row of rows(); track row.group.id) {
        @defer (on viewport) {
          <div [class.hidden]="row.hidden">
            <button
              type="button"
              [attr.aria-label]="'modules.financial-summary.pages.group-view.in_chart' | t: { title: row.group.title }"
              [attr.aria-pressed]="!row.hidden"
              (click)="tag.emit(row.group)"
            >
              <ion-icon name="pricetag" aria-hidden="true" [style.color]="row.color" />
            </button>
            <button type="button" (click)="view.emit(row.group)">
              <span class="title">{{ row.group.title }}</span>
              <span class="amount">
                {{ row.group.amount_realized | money }}
                <strong>{{ row.share }}</strong>
              </span>
            </button>
          </div>
        } @placeholder {
          <div class="ahead" style="height: 60px"></div>
        }
      }
    </ion-list>
  `,
  styles: `
    div {
      display: flex;
    }
    div + div {
      border-top: 1px solid var(--line);
    }
    .hidden {
      opacity: 0.3;
    }
    button {
      min-height: 60px;
      padding: 8px 16px;
      color: inherit;
      font: inherit;
      background: none;
    }
    button:active {
      background: var(--ground);
    }
    button:focus-visible {
      outline: 2px solid var(--color-primary);
      outline-offset: -3px;
    }
    button + button {
      display: flex;
      flex: 1;
      align-items: center;
      flex-wrap: wrap;
      gap: 4px 12px;
      min-width: 0;
      padding-inline-start: 0;
      line-height: 1.35;
      text-align: start;
      overflow-wrap: break-word;
    }
    /* The amount gives way to a word that has no room beside it. */
    .title {
      flex: 1 1 min-content;
      max-width: 100%;
    }
    ion-icon {
      display: block;
      font-size: 22px;
    }
    .amount {
      margin-inline-start: auto;
      text-align: end;
    }
    strong {
      display: block;
      font-size: 0.875rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LedgerGroups {
  readonly rows = input.required<GroupRow[]>();
  readonly view = output<GeneralLedgerGroup>();
  readonly tag = output<GeneralLedgerGroup>();
}

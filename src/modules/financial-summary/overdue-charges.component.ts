/*
 * Turns a unit, a bill or an entry of a bill into a list of labelled amounts. `charges` picks five
 * amounts from whichever shape it gets, pairs them with `names` by position and leaves out those
 * for which `owed` gives an empty text. The total is worked out apart from them, from the amount
 * with taxes, and not by adding up the rows.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TextPipe, t } from '@/app/texts';
import { type OverdueBilling, type OverdueLedgerEntry, type OverdueUnit, owed } from './overdue';

type Charged = OverdueUnit | OverdueBilling | OverdueLedgerEntry;

/** What makes up an overdue amount: `<overdue-charges [of]="unit()" />`, for a unit, a bill or one of its accounts. */
@Component({
  selector: 'overdue-charges',
  imports: [IonIcon, TextPipe],
  template: `
    @if (headed()) {
      <h2>
        <ion-icon name="cash" aria-hidden="true" />
        {{ 'modules.financial-summary.common.total_values' | t }}
        <strong>{{ total() }}</strong>
      </h2>
    }
    <dl>
      @for (charge of charges(); track charge.label) {
        <div>
          <dt>{{ charge.label }}</dt>
          <dd>{{ charge.amount }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    h2 {
      display: flex;
      align-items: center;
      gap: 8px;
      margin: 0;
      padding: 14px 16px 0;
      font-size: 1rem;
    }
    strong {
      margin-inline-start: auto;
      white-space: nowrap;
    }
    dl {
      display: block;
      padding: 8px 16px;
    }
    div {
      display: flex;
      justify-content: space-between;
      gap: 16px;
      padding: 5px 0;
    }
    dt,
    dd {
      margin: 0;
      font-size: 0.9rem;
      font-weight: 400;
    }
    dd {
      white-space: nowrap;
      font-variant-numeric: tabular-nums;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OverdueCharges {
  readonly of = input.required<Charged>();
  /** With the total above them. */
  readonly headed = input(false, { transform: booleanAttribute });

  /**
   * Ledger entries have no `amount_with_taxes`, so for them this is an empty text.
   */
  protected readonly total = computed(() => {
    const of = this.of();
    return owed('amount_with_taxes' in of ? of.amount_with_taxes : undefined);
  });
  protected readonly charges = computed(() => {
    const of = this.of();
    // `billing` marks a bill and `unique_id` a unit, as both are required there; what has neither
    // is a ledger entry. Both lists must keep the order of `names`.
    const amounts =
      'billing' in of || 'unique_id' in of
        ? [of.amount, of.amount_principal, of.amount_penalty, of.amount_monetary_policy, of.amount_interest]
        : [of.original_value, of.value, of.penalty, of.monetary_policy, of.interest];
    // The third amount gets the third name, `penalty`. If it is "0", `owed` returns an empty text
    // and the row disappears.
    return names
      .map((name, i) => ({
        label: t(`modules.financial-summary.pages.overdue.${name}`),
        amount: owed(amounts[i]),
      }))
      .filter(({ amount }) => amount);
  });
}

/**
 * Each is the last part of a text key, so changing one here needs the same change in the texts.
 */
const names = ['original', 'principal', 'penalty', 'monetary_police', 'interest'] as const;

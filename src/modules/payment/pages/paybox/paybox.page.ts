/*
 * Describes how a bill looks as a list row and leaves the fetching to the list page component.
 * Tapping a row opens it in a modal with the row itself as its resource, while the add button
 * opens the form and passes its result back for the reload.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { formatMoney, joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import type { Paybox } from '@/modules/payment/records';

/** The bills that the administration has registered for payment, and the way to another one. */
@Component({
  selector: 'paybox-page',
  imports: [Fab, ListPage, TextPipe],
  template: `
    <q-list-page
      api="paybox"
      [title]="'modules.payment.pages.paybox.title' | t"
      [config]="config"
      (itemsAction)="itemAction($event.row)"
    >
      <q-fab [label]="'common.add' | t" (click)="create()" />
    </q-list-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PayboxPage {
  protected readonly config: ListConfig<Paybox> = {
    item: {
      title: ({ supplier_name }) => `${t('modules.payment.paybox.provider')}: ${supplier_name ?? ''}`,
      subtitle: ({ due_date }) => due_date && `${t('modules.payment.paybox.due')}: ${due_date}`,
      badgeSubtitle: row => joinTexts([filesOf(row), statusOf(row)], ' · '),
      badgeSubtitleClass: 'badge-grey',
      extra: ({ value }) => `${t('modules.payment.paybox.value')}: ${formatMoney(value, 2, true)}`,
      // Icon and colour ask the same question as the status text, so the three cannot disagree.
      iconRight: row => (isSettled(row) ? 'checkmark' : 'warning'),
      iconRightClass: row => (isSettled(row) ? 'success' : 'danger'),
      textWrap: true,
    },
  };

  private readonly nav = inject(Nav);

  protected itemAction(resource: Paybox) {
    this.nav.modal('paybox-view', { resource });
  }

  protected async create() {
    // The inner await lasts until the form is closed; whatever it was closed with goes to
    // reloadWith.
    await this.nav.reloadWith(await this.nav.modal('paybox-form').closed);
  }
}

/**
 * The status may come as a number or as text, so both 1 and "1" count as settled. Any other value
 * is pending.
 */
const isSettled = ({ status }: Paybox) => Number(status) === 1;
const statusOf = (row: Paybox) => t(`modules.payment.paybox.${isSettled(row) ? 'settled' : 'pending'}`);
/**
 * A count of 1 takes the singular key. Zero, null and a missing count take the plural, and the
 * last two are shown as 0.
 */
const filesOf = ({ amount_files }: Paybox) =>
  t(`modules.payment.paybox.${Number(amount_files) === 1 ? 'attachment' : 'attachments'}`, {
    count: amount_files ?? 0,
  });

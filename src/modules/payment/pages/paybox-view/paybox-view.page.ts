/*
 * Shows a bill that the caller passes in whole, without asking the server for it. The rows are
 * derived from that input, and the file list reads it directly; tapping a file that has an address
 * opens it.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { openAddress } from '@/app/device';
import { formatMoney } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Section } from '@/components/section/section.component';
import type { Paybox } from '@/modules/payment/records';

/**
 * Within this module the name hides the browser's own File type.
 */
type File = NonNullable<Paybox['files']>[number];

/** A document to pay, with its files to open. */
@Component({
  selector: 'paybox-view-page',
  imports: [Details, Header, IonContent, List, Section, TextPipe],
  template: `
    <q-header [title]="'modules.payment.paybox.view' | t" />
    <ion-content>
      <q-details [rows]="rows()" />
      <q-section icon="document" [title]="'common.pages.doc' | t">
        <q-list
          [data]="resource().files"
          [config]="files"
          [tappable]="hasAddress"
          (itemsAction)="openAddress($event.row.url)"
        />
      </q-section>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PayBoxViewPage {
  readonly resource = input.required<Paybox>();

  /**
   * Only the amount is formatted here. The due date is already text for display, and formatting it
   * again could spoil it.
   */
  protected readonly rows = computed(() => [
    { label: t('modules.payment.paybox.provider'), value: this.resource().supplier_name },
    { label: t('modules.payment.paybox.value'), value: formatMoney(this.resource().value, 2, true) },
    { label: t('modules.payment.paybox.due_date'), value: this.resource().due_date },
  ]);
  /**
   * An arrow function, because the template hands it to the list as a value. A missing or empty
   * url makes the file untappable, and the icon below follows the same condition.
   */
  protected readonly hasAddress = ({ url }: File) => !!url;
  protected readonly files: ListConfig<File> = {
    item: { title: 'original_name', iconRight: ({ url }) => url && 'open-outline', textWrap: true },
  };
  /**
   * A template reaches only members of its class, so the imported function needs this field.
   */
  protected readonly openAddress = openAddress;
}

/*
 * Switches a single modal between two views: a searchable list for picking a supplier and a small
 * form for adding one. The search text is bound both ways with the list and goes into its request
 * as the name parameter. Saving the form sends it to the same endpoint that the list reads, and
 * the supplier in the answer becomes the result of the modal.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ListPage } from '@/components/list-page/list-page.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { Supplier } from '@/modules/payment/records';
import { PageProvider } from '@/providers/page.provider';

/** Chooses a supplier, or registers a new one, and hands it back. */
@Component({
  selector: 'select-supplier',
  imports: [Fab, Fields, Header, IonContent, ListPage, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    @if (activeForm()) {
      <q-header [title]="'modules.payment.select-supplier.title' | t" />
      <ion-content class="ion-padding">
        <form [formGroup]="supplierForm" (ngSubmit)="save()">
          <q-fields [fields]="fields" />
          <q-send-button [disabled]="supplierForm.invalid" />
        </form>
      </ion-content>
    } @else {
      <q-list-page
        api="supplier"
        [picker]="true"
        [title]="'modules.payment.select-supplier.title' | t"
        [params]="{ name: searchTerm() }"
        [(search)]="searchTerm"
        [config]="config"
      >
        <q-fab [label]="'common.add' | t" (click)="activeForm.set(true)" />
      </q-list-page>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class SelectSupplierPage {
  readonly nav = inject<Nav<Supplier>>(Nav);

  protected readonly searchTerm = signal('');
  /**
   * While this is true the list is taken out of the template altogether. The search text is kept
   * in the class, so it does not vanish with the list.
   */
  protected readonly activeForm = signal(false);
  protected readonly config = { item: { title: 'name', textWrap: true } } as const;
  /**
   * Both fields start empty and are required, so the send button is disabled until each has some
   * text.
   */
  protected readonly supplierForm = inject(NonNullableFormBuilder).group({
    name: ['', Validators.required],
    cnpj: ['', Validators.required],
  });
  /**
   * The names must match the controls of supplierForm, to whose value the type ties them.
   */
  protected readonly fields: Field<typeof this.supplierForm.value>[] = [
    { name: 'name', label: t('modules.payment.select-supplier.name'), autocapitalize: 'words' },
    { name: 'cnpj', label: t('modules.payment.select-supplier.cnpj') },
  ];

  private readonly pageProvider = inject(PageProvider);

  protected save(): Promise<boolean> {
    // The server's answer is handed back and not the form's value, because the form has no
    // id_supplier, and the bill's form requires that id.
    return this.pageProvider.create('supplier', this.supplierForm, (supplier: Supplier) =>
      this.pageProvider.modalSuccess(this.nav, t('common.success'), supplier),
    );
  }
}

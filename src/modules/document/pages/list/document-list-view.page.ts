import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonIcon } from '@ionic/angular/ion-icon';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { ListPage } from '@/components/list-page/list-page.component';
import { documentRows } from '@/modules/document/document-rows';
import { DocumentProvider } from '@/modules/document/document.provider';
import type { DocumentType, PortalDocument } from '@/modules/document/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The documents of one directory, which managers rename, disable and enable here. Hands it back as it is after that. */
@Component({
  selector: 'document-list-view-page',
  imports: [IonButton, IonButtons, IonIcon, ListPage, TextPipe],
  template: `
    <q-list-page
      api="document"
      [title]="documentType().name"
      [params]="params()"
      [(rows)]="rows"
      [config]="config"
      [empty]="'modules.document.view.document_type.empty' | t"
      [result]="documentType()"
      (itemsAction)="itemAction($event.row)"
    >
      @if (configuration.value()?.has_manager_access) {
        <ion-buttons slot="end">
          <ion-button [attr.aria-label]="'common.options' | t" (click)="options()">
            <ion-icon slot="icon-only" name="ellipsis-vertical" />
          </ion-button>
        </ion-buttons>
      }
    </q-list-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DocumentListViewPage {
  readonly document_type = input.required<DocumentType>();
  readonly nav = inject<Nav<DocumentType>>(Nav);

  /** The directory as the platform has it after each change. */
  protected readonly documentType = linkedSignal(() => this.document_type());
  protected readonly params = computed(() => ({ name: '', id_document_type: this.document_type().id_document_type }));
  protected readonly rows = signal<PortalDocument[]>([]);
  protected readonly configuration = load(() => this.documentProvider.getConfiguration());
  protected readonly config = documentRows(this.configuration.value);

  private readonly documentProvider = inject(DocumentProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected async itemAction(document: PortalDocument): Promise<void> {
    const change = await this.nav.modal('document-view', { document }).closed;
    if (!change) return this.nav.reload();
    const { id_document_type: id } = this.documentType();
    const stays = change.now && isSameId(change.now.id_document_type ?? id, id);
    if (!stays) this.documentType.update(type => ({ ...type, count_documents: type.count_documents - 1 }));
    await this.nav.reload(document, stays ? change.now : undefined);
  }

  protected options(): Promise<void> {
    const texts = 'modules.document.index';
    const { name, active } = this.documentType();
    return this.pageProvider.showActions(name, [
      active
        ? {
            text: t(`${texts}.disableCategory.title`),
            icon: 'trash',
            role: 'destructive',
            run: () => this.disableCategory(),
          }
        : { text: t(`${texts}.enableCategory.title`), icon: 'checkmark', run: () => this.enableCategory() },
      { text: t(`${texts}.editCategory.title`), icon: 'create', run: () => this.editCategory() },
    ]);
  }

  private async disableCategory() {
    const { id_document_type, name } = this.documentType();
    const message = t('modules.document.index.disableCategory.message');
    if (!(await this.pageProvider.confirm({ title: name, message, danger: true }))) return;
    const request = path`document-type/${id_document_type}/disable?id_portal=${this.session.idPortal()!}`;
    await this.pageProvider.delete(request, () => this.setActive(false));
  }

  private async enableCategory() {
    const { id_document_type } = this.documentType();
    const request = path`document-type/${id_document_type}/activate?id_portal=${this.session.idPortal()!}`;
    await this.pageProvider.sendRequest('put', request, undefined, () => this.setActive(true));
  }

  private setActive(active: boolean) {
    this.documentType.update(type => ({ ...type, active }));
    const change = active ? 'enable_type_success' : 'disable_type_success';
    return this.pageProvider.showToast(t(`modules.document.view.success.${change}`));
  }

  private async editCategory() {
    const saved = await this.nav.modal('category-form', { document_type: this.documentType() }).closed;
    if (!saved) return;
    this.documentType.set(saved);
    // The rows name their directory too.
    this.rows.update(rows => rows.map(row => ({ ...row, type: saved.name })));
    await this.nav.reload();
  }
}

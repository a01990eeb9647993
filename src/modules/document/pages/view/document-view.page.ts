/*
 * Lists what is known of one document, opens its file and offers managers further actions from a
 * sheet. The result passed on through nav says what became of the document: an empty change for a
 * removed one, the current record after an edit, and nothing after sending it out or looking at
 * its information. The configuration decides both whether the actions are offered and whether the
 * creation date is shown.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { formatDate } from '@/app/format';
import { load } from '@/app/load';
import { type Modal, Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { DocumentProvider } from '@/modules/document/document.provider';
import type { DocumentChange, PortalDocument } from '@/modules/document/records';
import { whoCanAccess } from '@/modules/document/who-can-access';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** A document to read about and to open. Managers do more with it; the page hands back what they have changed. */
@Component({
  selector: 'document-view-page',
  imports: [Details, Header, IonButton, IonContent, IonIcon, TextPipe],
  template: `
    <q-header [title]="document().name" />
    <ion-content class="ion-padding">
      <q-details [rows]="rows()" />
      <ion-button expand="block" color="secondary" (click)="openFile()">
        <ion-icon slot="start" name="download" aria-hidden="true" />
        {{ 'modules.document.view.download' | t }}
      </ion-button>
      @if (configuration.value()?.has_manager_access) {
        <ion-button expand="block" fill="outline" (click)="options()">
          <ion-icon slot="start" name="create-outline" aria-hidden="true" />
          {{ 'common.options' | t }}
        </ion-button>
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DocumentViewPage {
  readonly document = input.required<PortalDocument>();
  readonly nav = inject<Nav<DocumentChange>>(Nav);

  /**
   * Without a value, has_manager_access counts as false and the options button is left out.
   */
  protected readonly configuration = load(() => this.documentProvider.getConfiguration());
  /**
   * Computed anew when the document or the configuration changes. A hidden creation date becomes
   * an empty text. A file size of 120 reads 120kb, and a missing file or size leaves the value
   * undefined.
   */
  protected readonly rows = computed(() => {
    const { name, type, access_level, created, document_date, description, file } = this.document();
    const hidesDate = this.configuration.value()?.resident_hide_document_date;
    return [
      { label: t('modules.document.view.document'), value: name },
      { label: t('modules.document.fields.type'), value: type },
      { label: t('modules.document.fields.access_level'), value: access_level?.label },
      { label: t('modules.document.view.who_can_access'), value: whoCanAccess(this.document()) },
      { label: t('modules.document.view.created'), value: hidesDate ? '' : formatDate(created, 'DD/MM/YYYY HH:mm:ss') },
      { label: t('modules.document.fields.document_date'), value: document_date },
      { label: t('modules.document.fields.description'), value: description },
      { label: t('modules.document.view.file_type'), value: file?.type },
      { label: t('modules.document.view.file_size'), value: file?.size && `${file.size}kb` },
    ];
  });

  private readonly documentProvider = inject(DocumentProvider);
  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected openFile(): Promise<void> {
    // The file is asked for by the document's id; the url in the record is not used.
    return this.filesProvider.openFile(path`document/${this.document().id_document}/file`);
  }

  protected options(): Promise<void> {
    const texts = 'modules.document.view';
    // Both sending actions share communicate(): it gets 1 for everybody, and no argument for those
    // who did not receive the document.
    return this.pageProvider.showActions(this.document().name, [
      { text: t(`${texts}.remove_document.title`), icon: 'trash', role: 'destructive', run: () => this.remove() },
      { text: t('common.edit'), icon: 'create', run: () => this.edit() },
      { text: t(`${texts}.send_to.all`), icon: 'people', run: () => this.communicate(1) },
      { text: t(`${texts}.send_to.who_did_not_receive`), icon: 'person', run: () => this.communicate() },
      {
        text: t(`${texts}.document_information.view_information`),
        icon: 'information-circle',
        run: () => this.showInformation(),
      },
    ]);
  }

  private async remove() {
    const { id_document, name } = this.document();
    const message = t('modules.document.view.remove_document.message');
    if (!(await this.pageProvider.confirm({ title: name, message, danger: true }))) return;
    const text = t('modules.document.view.success.remove_document_success');
    // The empty object is a change without now, which marks the document as removed. It is handed
    // over only in the success callback, so a request that fails does not report a removal.
    await this.pageProvider.delete(path`document/${id_document}/remove?id_portal=${this.session.idPortal()!}`, () =>
      this.pageProvider.modalSuccess(this.nav, text, {}),
    );
  }

  /** The form saves a document as a whole: it begins with what the platform has by now. */
  private async edit() {
    // Null means that the document is not there any more, which the user is told. On undefined
    // nothing more happens here and the page stays open.
    const document = await this.pageProvider.waitFor(this.documentProvider.get(this.document().id_document));
    // If the form is left without saving, the record just read is handed back instead, so the
    // opener still gets the newer state.
    if (document === null) await this.pageProvider.showAlert(t('common.register_not_found'));
    else if (document)
      await this.giveWay(this.nav.modal('document-upload-form', { document }), saved => ({ now: saved ?? document }));
  }

  private showInformation() {
    const document = this.document();
    // Without toChange the page closes with no result, as looking at the information changes
    // nothing.
    return this.giveWay(this.nav.modal('document-information-modal', { document }, { backdropDismiss: false }));
  }

  /** Leaves together with the page above it: the user comes back to the list, which loads anew then. */
  private async giveWay<T>(modal: Modal<T>, toChange?: (result?: T) => DocumentChange) {
    // If the modal does not get shown, this page stays open. It waits for closing and not for
    // closed, since otherwise the two would leave one after the other.
    if (!(await modal.shown)) return;
    const result = await modal.closing;
    await this.nav.close(toChange?.(result));
  }

  private async communicate(sent_to_all?: 1) {
    const { id_document } = this.document();
    const news = await this.pageProvider.waitFor(this.documentProvider.communicate(id_document, sent_to_all));
    // Undefined means that there is no answer to go by, so no success is reported. Null or an
    // empty text still counts as success and gets the general message.
    if (news !== undefined) await this.pageProvider.modalSuccess(this.nav, news || t('common.success'));
  }
}

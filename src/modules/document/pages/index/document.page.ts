import { ChangeDetectionStrategy, Component, inject, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { type Part, Segment } from '@/components/segment/segment.component';
import { documentRows } from '@/modules/document/document-rows';
import { DocumentTypeProvider } from '@/modules/document/document-type.provider';
import { DocumentProvider } from '@/modules/document/document.provider';
import type { DocumentType, PortalDocument } from '@/modules/document/records';
import { showPrivacyNotice } from '@/modules/financial-summary/privacy-notice';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { SessionProvider } from '@/providers/session.provider';

type Tab = 'directory' | 'recent';

/** The documents of the portal: by directory, and the newest of all with a search. Managers add to both. */
@Component({
  selector: 'document-index-page',
  imports: [Header, InfiniteScroll, IonButton, IonContent, IonToolbar, List, Pending, Refresher, Segment, TextPipe],
  templateUrl: './document.page.html',
  styles: `
    .actions {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(8.5rem, 1fr));
      gap: 8px;
      padding: 12px 16px 4px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DocumentIndexPage {
  protected readonly tabs: Part<Tab>[] = [
    { value: 'directory', label: t('modules.document.index.tab_directory') },
    { value: 'recent', label: t('modules.document.index.tab_recent') },
  ];
  protected readonly tab = signal<Tab>('directory');
  protected readonly searchEnabled = signal(false);
  protected readonly searchTerm = signal('');

  protected readonly types = load(
    id_portal => this.documentTypeProvider.getAll(id_portal),
    inject(SessionProvider).idPortal,
  );
  protected readonly data = signal<PortalDocument[]>([]);
  protected readonly configuration = load(() => this.documentProvider.getConfiguration());
  /** Whether the user's rights are known, or can't be. The list waits for them: the buttons above it would move it. */
  protected readonly isReady = linkedSignal<boolean, boolean>({
    source: () => !!(this.configuration.value() || this.configuration.error()),
    computation: (isKnown, last) => isKnown || !!last?.value,
  });

  protected readonly config = documentRows(this.configuration.value);
  protected readonly typeConfig: ListConfig<DocumentType> = {
    item: {
      iconLeft: 'folder',
      title: 'name',
      badgeRight: type =>
        this.isOffered(type) ? type.count_documents : t('modules.document.index.inactive_directory'),
      badgeClass: type => (!this.isOffered(type) ? 'badge-red' : type.count_documents ? 'badge-secondary' : ''),
      textWrap: true,
    },
  };

  private readonly nav = inject(Nav);
  private readonly documentProvider = inject(DocumentProvider);
  private readonly documentTypeProvider = inject(DocumentTypeProvider);

  constructor() {
    const appReview = inject(AppReviewProvider);
    appReview.addPoint(5);
    appReview.display();
    showPrivacyNotice();
  }

  /** The search goes through all documents. */
  protected toggleSearch(enabled: boolean): void {
    this.searchEnabled.set(enabled);
    if (enabled) this.tab.set('recent');
  }

  protected showTab(tab: Tab = 'directory'): void {
    this.tab.set(tab);
    if (tab === 'directory') this.searchEnabled.set(false);
  }

  /** A step back ends the search first. */
  ionBack(): boolean {
    const searches = this.searchEnabled();
    this.searchEnabled.set(false);
    return searches;
  }

  protected async typeAction(document_type: DocumentType): Promise<void> {
    const now = await this.nav.modal('document-list-view', { document_type }).closed;
    await this.nav.reload(now && document_type, now);
  }

  protected async itemAction(document: PortalDocument): Promise<void> {
    const change = await this.nav.modal('document-view', { document }).closed;
    await this.nav.reload(change && document, change?.now);
  }

  protected async addCategory(): Promise<void> {
    const added = await this.nav.modal('category-form').closed;
    await this.types.refresh(types => (added?.id_document_type ? [...(types ?? []), added] : types));
  }

  protected async upload(): Promise<void> {
    const added = await this.nav.modal('document-upload-form').closed;
    const type = this.types.value()?.find(({ id_document_type: id }) => isSameId(id, added?.id_document_type));
    await this.nav.reload(type, type && { ...type, count_documents: type.count_documents + 1 });
  }

  /** Only managers need to know which directories take no more documents. */
  private isOffered({ active }: DocumentType): boolean {
    return active || this.configuration.value()?.has_manager_access === false;
  }
}

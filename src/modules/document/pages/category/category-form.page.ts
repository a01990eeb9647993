import { ChangeDetectionStrategy, Component, type OnInit, inject, input } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { DocumentType } from '@/modules/document/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Adds a directory of documents, or renames the one that it is opened with. Hands it back. */
@Component({
  selector: 'category-form-page',
  imports: [Fields, Header, IonContent, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="'modules.document.index.new_directory' | t" />
    <ion-content class="ion-padding">
      <form [formGroup]="form" (ngSubmit)="save()">
        <q-fields [fields]="fields" />
        <q-send-button />
      </form>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CategoryFormPage implements OnInit {
  readonly document_type = input<DocumentType>();
  readonly nav = inject<Nav<DocumentType>>(Nav);

  protected readonly form = inject(NonNullableFormBuilder).group({
    id_document_type: '' as number | '',
    name: ['', Validators.required],
  });
  protected readonly fields: Field<typeof this.form.value>[] = [
    { name: 'name', label: t('modules.document.fields.name') },
  ];

  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  ngOnInit(): void {
    this.form.patchValue(this.document_type() ?? {});
  }

  protected save(): Promise<boolean> {
    const { name } = this.form.getRawValue();
    const text = t('modules.document.form.ts.save.document_type_message_success');
    const done = (answer: DocumentType | null) => {
      const saved = { active: true, count_documents: 0, ...(this.document_type() ?? answer), name };
      return this.pageProvider.modalSuccess(this.nav, text, saved as DocumentType);
    };
    return this.pageProvider.create(path`document-type?id_portal=${this.session.idPortal()!}`, this.form, done);
  }
}

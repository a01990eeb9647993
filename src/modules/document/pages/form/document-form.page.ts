import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemFile } from '@/components/item-file/item-file.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { textFields, typeField } from '@/modules/document/document-fields';
import { DocumentTypeProvider } from '@/modules/document/document-type.provider';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Posts a document without saying for whom. No page opens it: notifications and links to the app name it. */
@Component({
  selector: 'document-form-page',
  imports: [Fields, Header, IonContent, ItemFile, Pending, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="'modules.document.create.title' | t" />
    <ion-content class="ion-padding">
      @if (fields.value(); as fields) {
        <form [formGroup]="form" (ngSubmit)="save()">
          <q-fields [fields]="fields" />
          <q-item-file name="file" />
          <q-send-button />
        </form>
      } @else {
        <q-pending emptyIcon="folder" [of]="fields" [empty]="'modules.document.index.typeEmpty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DocumentFormPage {
  readonly nav = inject(Nav);

  protected readonly form = inject(NonNullableFormBuilder).group({
    name: ['', Validators.required],
    id_document_type: ['' as number | '', Validators.required],
    description: '',
    file: ['' as unknown, Validators.required],
  });
  protected readonly fields = load(() =>
    this.documentTypeProvider
      .findAll(this.session.idPortal()!)
      .pipe(map((types): Field<typeof this.form.value>[] => (types.length ? [...textFields(), typeField(types)] : []))),
  );

  private readonly documentTypeProvider = inject(DocumentTypeProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected save(): Promise<boolean> {
    return this.pageProvider.create(path`portal/${this.session.idPortal()!}/document`, this.form, () =>
      this.pageProvider.modalSuccess(this.nav, t('modules.document.form.ts.save.message_success')),
    );
  }
}

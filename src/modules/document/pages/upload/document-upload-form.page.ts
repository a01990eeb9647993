/*
 * One reactive form serves for posting and for editing, and the document input decides which. At
 * the start it is either filled from that document or has its file made required, and the lists of
 * readers are tied to the access level. Users and divisions are picked in modals and kept as whole
 * records until the request body cuts them down to ids. The record handed back takes its labels
 * from the loaded choices, so these have to be there before a save succeeds.
 */
import { ChangeDetectionStrategy, Component, type OnInit, inject, input } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map } from 'rxjs';
import { formatDate } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { dependOnChoice } from '@/components/fields/dependent-fields';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { setRequired } from '@/components/item-error/form-controls';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemFile } from '@/components/item-file/item-file.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { textFields, typeField } from '@/modules/document/document-fields';
import { DocumentTypeProvider } from '@/modules/document/document-type.provider';
import { DocumentProvider } from '@/modules/document/document.provider';
import type { DocumentAccessOptions, DocumentType, DocumentUser, PortalDocument } from '@/modules/document/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Division } from '@/providers/structure.provider';

/**
 * Posts a document for the people who are meant to see it, or changes what is said of the one that it is opened with and who
 * sees it. Hands back the document.
 */
@Component({
  selector: 'document-upload-form-page',
  imports: [
    Fields,
    Header,
    IonContent,
    ItemButton,
    ItemDate,
    ItemFile,
    ItemGroup,
    Pending,
    ReactiveFormsModule,
    SendButton,
    TextPipe,
  ],
  templateUrl: './document-upload-form.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DocumentUploadFormPage implements OnInit {
  /** As the platform has it now: the form saves it whole, with all who may see it. */
  readonly document = input<PortalDocument | null>();
  readonly nav = inject<Nav<PortalDocument>>(Nav);

  /**
   * An empty text stands for nothing chosen, except in users and divisions, which start as empty
   * lists because save() maps over them as arrays.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: ['', Validators.required],
    id_document_type: ['' as number | '', Validators.required],
    access_level: ['all', Validators.required],
    users: [[] as DocumentUser[]],
    divisions: [[] as Division[]],
    profiles: '' as string[] | '',
    groups: '' as number[] | '',
    description: '',
    file: '' as unknown,
    to_notify: true,
    document_date: '',
  });

  /**
   * The callback must not run while the class is still being constructed, since the providers it
   * uses are assigned further down.
   */
  protected readonly fields = load(() => {
    const id_portal = this.session.idPortal()!;
    const types = this.documentTypeProvider.findAll(id_portal);
    const access = this.documentProvider.getWhoCanAccess(id_portal);
    // forkJoin gives one result, when both requests have completed, and fails if either does. With
    // no active directory left the result is null for a new document, while an existing one still
    // gets its fields.
    return forkJoin([types, access]).pipe(
      map(([all, access]) => {
        const types = all.filter(({ active }) => active);
        // Without a directory there is no place for a new document.
        if (!types.length && !this.document()) return null;
        return { texts: textFields(), choices: this.getChoices(types, access) };
      }),
    );
  });
  protected readonly notice: Field<typeof this.form.value>[] = [
    { name: 'to_notify', label: t('modules.document.fields.communicate'), type: 'toggle' },
  ];
  protected readonly namesOf = (chosen: { name: string }[] = []) => chosen.map(({ name }) => name);

  private readonly documentProvider = inject(DocumentProvider);
  private readonly documentTypeProvider = inject(DocumentTypeProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  ngOnInit(): void {
    const document = this.document();
    const { access_level, profiles, groups, divisions, users, file } = this.form.controls;
    // A file is demanded only of a new document; an edit may be saved without one.
    if (document) this.fill(document);
    else setRequired(file, true);
    // The keys are codes of access_level; a level without a key, such as "all", has no list of its
    // own. Filling comes first, so that the dependency starts from the document's own level and
    // lists.
    dependOnChoice(access_level, { profile: profiles, administration: groups, division: divisions, user: users });
  }

  protected async chooseUsers() {
    const { users } = this.form.controls;
    const chosen = await this.nav.modal('document-residents', { users_who_can_access: users.value }).closed;
    // A modal left without an answer changes nothing, whereas an empty list is truthy and so
    // clears the choice.
    if (!chosen) return;
    users.setValue(chosen);
    // setValue leaves a pristine control pristine, so the change is marked by hand.
    users.markAsDirty();
  }

  protected async chooseDivisions() {
    const { divisions } = this.form.controls;
    const chosen = await this.nav.modal('document-divisions', { divisions_who_can_access: divisions.value }).closed;
    if (!chosen) return;
    divisions.setValue(chosen);
    divisions.markAsDirty();
  }

  protected save(): Promise<boolean> {
    const document = this.document();
    // An edit builds on the record that the form was opened with and ignores the answer; a new
    // document has only the answer to build on.
    const done = (answer: PortalDocument | null) =>
      this.pageProvider.modalSuccess(
        this.nav,
        t('modules.document.form.ts.save.message_success'),
        this.change(document ?? answer),
      );
    // getRawValue includes disabled controls, which form.value leaves out. The keys after the
    // spread override it: users with the ids 4 and 9 go out as [4, 9] instead of as records.
    const body = () => {
      const value = this.form.getRawValue();
      return {
        ...value,
        document_date: this.getDate(),
        users: value.users.map(({ id_user }) => id_user),
        divisions: value.divisions.map(({ id_division }) => id_division),
      };
    };
    return document
      ? this.pageProvider.update(path`document/${document.id_document}/update`, this.form, done, { body })
      : this.pageProvider.create(path`document?id_portal=${this.session.idPortal()!}`, this.form, done, { body });
  }

  private fill(document: PortalDocument) {
    // Null or an empty text becomes what each control expects: an empty array for users and
    // divisions, an empty text for profiles and groups. Groups are cut down to their ids, and
    // to_notify starts switched off for an edit.
    const { access_level, groups, users, divisions, profiles, description, document_date } = document;
    this.form.patchValue({
      name: document.name,
      id_document_type: document.id_document_type ?? '',
      access_level: access_level?.code ?? 'all',
      users: users || [],
      divisions: divisions || [],
      profiles: profiles ?? '',
      groups: groups ? groups.map(({ id_group }) => id_group) : '',
      description: description ?? '',
      document_date: formatDate(document_date, 'YYYY-MM-DD'),
      to_notify: false,
    });
  }

  /** The date as it came, in whatever form, unless another one was chosen. */
  private getDate() {
    const before = this.document()?.document_date ?? '';
    const { document_date } = this.form.getRawValue();
    // Both dates are compared in the form's format. If the stored date formats to 2024-03-05 and
    // the form still holds that, the stored text goes back untouched; if the form holds
    // 2024-03-06, that is sent.
    return document_date === formatDate(before, 'YYYY-MM-DD') ? before : document_date;
  }

  /** The document with what the form says of it. */
  private change(document: PortalDocument | null): PortalDocument {
    // The rest still holds file and to_notify, so the record below picks its keys one by one and
    // does not spread it.
    const { name, description, users, divisions, ...value } = this.form.getRawValue();
    const nameOf = (field: string, code: string | number) => {
      // Throws if the choices are not loaded or have no such field. A code without an option gives
      // an empty text.
      const { options } = this.fields.value()!.choices.find(choice => choice.name === field)!;
      return options?.find(option => isSameId(option.code, code))?.label ?? '';
    };
    // What the form does not cover, such as created, stays as the document has it. The old
    // directory name is kept when its id is not among the options, as happens with a directory
    // that is no longer active.
    return {
      ...document!,
      name,
      description,
      users,
      divisions,
      id_document_type: Number(value.id_document_type),
      type: nameOf('id_document_type', value.id_document_type) || document?.type,
      access_level: { code: value.access_level, label: nameOf('access_level', value.access_level) },
      profiles: value.profiles || [],
      groups: (value.groups || []).map(id_group => ({ id_group, name: nameOf('groups', id_group) })),
      document_date: formatDate(this.getDate()) || this.getDate(),
    };
  }

  private getChoices(types: DocumentType[], access: DocumentAccessOptions | null): Field<typeof this.form.value>[] {
    return [
      typeField(types),
      {
        name: 'access_level',
        label: t('modules.document.fields.access_level'),
        options: access?.access_levels,
      },
      {
        name: 'profiles',
        label: t('modules.document.form.who_can_access.profiles'),
        options: access?.profiles?.map(profile => ({ code: profile, label: profile })),
        multiple: true,
        // Has to name the same level as the key for profiles in ngOnInit, or the field would be
        // shown at one level and tied to another.
        shown: ({ access_level }) => access_level === 'profile',
      },
      {
        name: 'groups',
        label: t('modules.document.form.who_can_access.groups'),
        options: access?.groups?.map(({ id_group, name }) => ({ code: id_group, label: name })),
        multiple: true,
        shown: ({ access_level }) => access_level === 'administration',
      },
    ];
  }
}

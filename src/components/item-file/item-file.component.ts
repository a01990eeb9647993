import { DecimalPipe, NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  type OnDestroy,
  type OnInit,
  booleanAttribute,
  computed,
  inject,
  input,
} from '@angular/core';
import { Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { chooseFiles } from '@/app/files';
import { Nav } from '@/app/nav';
import { TextPipe, UserError, t } from '@/app/texts';
import { FilesProvider } from '@/providers/files.provider';
import { type FileItem, FormLeft, PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { UrlProvider } from '@/providers/url.provider';
import { linkControl } from '../item-error/form-controls';
import { ItemGroup } from '../item-group/item-group.component';
import { type FileKind, acceptText, isAllowed } from './file-kinds';
import { Upload } from './upload';

const MEGABYTE = 1024 * 1024;

/** What the control holds: the files stay with the form, also while the field is not shown. */
export interface HeldFiles extends FileItem {
  uploads: Upload[];
}

/**
 * Files in a form: `<q-item-file name="file" [max]="15" multiple withCam />`. It tells the user itself of files that it
 * can't take. `PageProvider` uploads the files when the form is sent and puts their uuids in the field's place.
 */
@Component({
  selector: 'q-item-file',
  imports: [
    DecimalPipe,
    IonButton,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonProgressBar,
    ItemGroup,
    NgTemplateOutlet,
    TextPipe,
  ],
  templateUrl: './item-file.component.html',
  styleUrl: './item-file.component.css',
  host: { role: 'group' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemFile implements OnDestroy, OnInit {
  /** The field's control; in a task's own form "custom_form.values." and the field's key. */
  readonly name = input.required<string>();
  readonly buttonLabel = input<string>();
  /** The most files to hold. */
  readonly max = input(1);
  readonly multiple = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });
  /** Offers the camera too. */
  readonly withCam = input(false, { transform: booleanAttribute });
  readonly allowedFileType = input<FileKind[]>(['image', 'pdf', 'doc', 'xls', 'ppt', 'txt', 'rar', 'zip', 'video']);
  /** In megabytes. */
  readonly maxFileSize = input(40);
  /** A field of a task's own form: it asks before it removes a file. */
  readonly isCustomForm = input(false, { transform: booleanAttribute });

  /** The group around it, which then shows what is wrong. */
  protected readonly group = inject(ItemGroup, { optional: true });
  protected readonly uploads = computed(() => (this.field.value() as HeldFiles | null)?.uploads ?? []);
  protected readonly isSending = computed(() => this.uploads().some(({ progress }) => progress() !== undefined));

  private readonly nav = inject(Nav, { optional: true });
  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly url = inject(UrlProvider);
  private readonly field = linkControl(this.name);

  /** Leaving the page while a form waits for its files would lose what is in it: then the way out asks first. */
  ngOnInit(): void {
    const { nav } = this;
    if (!nav) return;
    const back = nav.back;
    nav.back = () => {
      if (!this.isSending()) return back();
      void this.askToLeave(nav, back);
      return true;
    };
  }

  /** A field that is merely hidden goes on sending; nobody waits for it once the page is gone. */
  async ngOnDestroy(): Promise<void> {
    const uploads = this.uploads();
    await Promise.resolve();
    if (this.nav?.isLeft) for (const upload of uploads) upload.cancel();
  }

  protected async select(): Promise<void> {
    if (!this.withCam()) return this.chooseFiles();
    await this.filesProvider.offerFiles(
      () => this.chooseFiles(),
      photo => this.hold([...this.uploads(), new Upload(photo)]),
    );
  }

  /** Whether a file can be taken out: it is neither on its way nor at the platform. */
  protected isRemovable({ uuid, progress }: Upload): boolean {
    return !uuid() && progress() === undefined;
  }

  protected showOptions(upload: Upload): Promise<void> {
    const remove = { text: t('common.remove'), role: 'destructive' as const, run: () => this.remove(upload) };
    return this.pageProvider.showActions(upload.file.name, [remove]);
  }

  protected async remove(upload: Upload): Promise<void> {
    const texts = 'modules.message.view.custom_form.attachment_options.remove_file';
    const question = { title: t(`${texts}.title`), message: t(`${texts}.message`), danger: true };
    if (this.isCustomForm() && !(await this.pageProvider.confirm(question))) return;
    this.hold(this.uploads().filter(one => one !== upload));
  }

  protected sizeOf({ file }: Upload): string {
    return (file.size / MEGABYTE).toLocaleString('pt-BR', { minimumFractionDigits: 2 });
  }

  private async askToLeave(nav: Nav, back: Nav['back']) {
    const texts = 'components.forms.item-file.leave';
    const question = { title: t(`${texts}.title`), message: t(`${texts}.message`), danger: true };
    const isOver = () => !this.isSending();
    if (!(await this.pageProvider.confirm({ ...question, isOver }))) return;
    nav.back = back;
    await nav.close(nav.result());
  }

  private async chooseFiles() {
    const files = await chooseFiles({ accept: acceptText(this.allowedFileType()), multiple: this.multiple() });
    const problems = files.map(file => this.problemOf(file));
    const accepted = files.filter((_, i) => !problems[i]);
    const room = this.max() - this.uploads().length;
    this.hold([...this.uploads(), ...accepted.slice(0, room).map(file => new Upload(file))]);

    const refused = files.map((file, i) => problems[i] && `${file.name}\n${problems[i]}`);
    if (accepted.length > room) refused.push(t('components.forms.item-file.too_many', { max: this.max() }));
    const message = refused.filter(Boolean).join('\n\n');
    if (message) await this.pageProvider.showAlert(message, t('common.send_error'), t('common.ok'));
  }

  private problemOf(file: File) {
    const [size, allowed] = [this.maxFileSize(), this.allowedFileType()];
    if (file.size > size * MEGABYTE) return t('components.forms.item-file.file_upload_error_size', { size });
    if (isAllowed(file, allowed)) return '';
    return t('components.forms.item-file.file_upload_error_type', { extensions: allowed.join(', ') });
  }

  private hold(uploads: Upload[]) {
    const item: HeldFiles = { name: this.name(), uploads, uploadAll: guest => this.uploadAll(uploads, guest) };
    this.field.control()?.setValue(uploads.length ? item : null);
    this.field.control()?.markAsDirty();
  }

  private async uploadAll(uploads: Upload[], guest = false) {
    const token = guest ? null : ((await this.session.getToken()) ?? this.url.get('token'));
    await Promise.all(uploads.map(upload => upload.send(token)));
    if (this.nav?.isLeft) throw new FormLeft();
    const failed = uploads.find(({ error }) => error());
    if (failed) throw failed.failure;
    const uuids = uploads.map(({ uuid }) => uuid()).filter(Boolean);
    // A cancelled file is left out, unless nothing is left of a field that needs a file.
    const isMissing = !uuids.length && this.field.control()?.hasValidator(Validators.required);
    if (isMissing) throw new UserError(t('common.send_file_error'));
    return uuids;
  }
}

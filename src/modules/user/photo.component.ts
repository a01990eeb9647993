import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { platform } from '@/app/device';
import { readDataUrl } from '@/app/files';
import type { User } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { ImageEditorLink } from '@/components/image-editor/image-editor-link.component';
import { FilesProvider } from '@/providers/files.provider';
import { UserProvider } from './user.provider';

/** A person's photo. Only the signed-in user's own can be changed. */
@Component({
  selector: 'user-photo',
  imports: [Avatar, ImageEditorLink, IonButton, TextPipe],
  template: `
    <q-avatar [name]="user().name" [photo]="unsent() || photo()" />
    @if (changeable()) {
      @if (unsent(); as picture) {
        <p>{{ 'common.send_file_error' | t }}</p>
        <ion-button (click)="change(picture)">{{ 'common.retry' | t }}</ion-button>
      }
      <ion-button fill="clear" (click)="openFileOptions()">
        {{ 'modules.user.person-form.photo_update' | t }}
      </ion-button>
      <q-image-editor-link hidden [aspectRatio]="1" (done)="$event[0] && change($event[0].src)" />
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      margin-bottom: 16px;
    }
    q-avatar {
      width: 104px;
      height: 104px;
      font-size: 2.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Photo {
  readonly user = input.required<User>();
  readonly changeable = input.required<boolean>();

  protected readonly photo = linkedSignal(() => this.user().photo);
  /** The new picture, when it could not be sent. */
  protected readonly unsent = signal('');

  private readonly editor = viewChild.required(ImageEditorLink);
  private readonly filesProvider = inject(FilesProvider);
  private readonly userProvider = inject(UserProvider);

  protected openFileOptions(): Promise<void> {
    return this.filesProvider.offerFiles(
      () => this.editor().open(),
      async photo => this.change(await readDataUrl(photo)),
      [
        platform === 'android' && {
          text: t('modules.user.person-form.photo_remove'),
          icon: 'person-circle',
          run: () => this.userProvider.photoRemove(photo => this.show(photo)),
        },
      ],
    );
  }

  protected async change(picture: string): Promise<void> {
    if (!(await this.userProvider.photoChange(picture, photo => this.show(photo)))) this.unsent.set(picture);
  }

  private show(photo: string) {
    this.photo.set(photo);
    this.unsent.set('');
  }
}

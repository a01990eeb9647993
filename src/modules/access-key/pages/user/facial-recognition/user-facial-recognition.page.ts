import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { FaceCapture } from '@/components/face-capture/face-capture.component';
import { Header } from '@/components/header/header.component';
import { Success } from '@/components/success/success.component';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Registers the face by which the readers at the doors know the user. */
@Component({
  selector: 'user-facial-recognition-page',
  imports: [FaceCapture, Header, IonButton, IonContent, IonIcon, Success, TextPipe],
  template: `
    <q-header [title]="'modules.access-key.facial-recognition.title' | t" />
    <ion-content>
      @if (sent()) {
        <q-success [text]="'modules.access-key.facial-recognition.create_success' | t" (click)="nav.close()">
          <ion-button fill="clear">
            <ion-icon slot="start" aria-hidden="true" name="arrow-back" />
            {{ 'common.back' | t }}
          </ion-button>
        </q-success>
      } @else {
        <q-face-capture [send]="send" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserFacialRecognitionPage {
  protected readonly nav = inject(Nav);
  protected readonly sent = signal(false);

  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly userProvider = inject(UserProvider);

  protected readonly send = async (image: string) => {
    const isCurrent = this.session.watch();
    const request = this.userProvider.facialImage(image.split(',')[1]!, this.session.idPortal()!);
    const text = t('modules.access-key.facial-recognition.send-face');
    if ((await this.pageProvider.waitFor(request, { text })) === undefined || !isCurrent()) return;
    this.sent.set(true);
    await this.forgetRequest();
  };

  /** The home page does not ask for the face any more. */
  private async forgetRequest() {
    const portal = await this.session.getPortal();
    const { enable_access_control } = portal ?? {};
    if (!enable_access_control) return;
    await this.session.registerPortal({
      ...portal!,
      enable_access_control: { ...enable_access_control, isEnable: false, message: '' },
    });
  }
}

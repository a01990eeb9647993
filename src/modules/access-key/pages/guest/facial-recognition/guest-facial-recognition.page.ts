import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { FaceCapture } from '@/components/face-capture/face-capture.component';
import { Header } from '@/components/header/header.component';
import { type GuestInvitation, InvitationProvider } from '@/modules/access-key/invitation.provider';
import { PageProvider } from '@/providers/page.provider';

/** Takes a guest's face: sends it for the invitation that it is given, if any, and hands it back. */
@Component({
  selector: 'guest-facial-recognition-page',
  imports: [FaceCapture, Header, IonContent, TextPipe],
  template: `
    <q-header [title]="'modules.access-key.facial-recognition.register' | t" />
    <ion-content><q-face-capture [send]="take" /></ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class GuestFacialRecognitionPage {
  readonly data = input<GuestInvitation>();
  /** The picture as a data URL. */
  readonly nav = inject<Nav<string>>(Nav);

  private readonly invitations = inject(InvitationProvider);
  private readonly pageProvider = inject(PageProvider);

  protected readonly take = async (image: string) => {
    const invitation = this.data();
    if (!invitation) return void (await this.nav.close(image));
    const text = t('modules.access-key.facial-recognition.send-face');
    const reply = await this.pageProvider.waitFor(this.invitations.uploadFace(invitation.uuid, image), { text });
    if (reply === undefined) return;
    await this.pageProvider.modalSuccess(this.nav, t('modules.access-key.facial-recognition.create_success'), image);
  };
}

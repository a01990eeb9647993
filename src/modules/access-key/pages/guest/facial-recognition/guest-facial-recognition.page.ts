import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { FaceCapture } from '@/components/face-capture/face-capture.component';
import { Header } from '@/components/header/header.component';
import { type GuestInvitation, InvitationProvider } from '@/modules/access-key/invitation.provider';
import { PageProvider } from '@/providers/page.provider';

/** Takes a guest's face: for the invitation that it is given, which then has it, else for the page that opened it. */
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
  /** Hands back the picture as a data URL. */
  readonly nav = inject(Nav<string>);

  private readonly invitations = inject(InvitationProvider);
  private readonly pageProvider = inject(PageProvider);

  protected readonly take = async (image: string) => {
    const invitation = this.data();
    if (!invitation) return void (await this.nav.close(image));
    const text = t('modules.access-key.facial-recognition.send-face');
    const reply = await this.pageProvider.waitFor(this.invitations.uploadFace(invitation.uuid, image), { text });
    if (reply === undefined) return;
    invitation.visitant_image = reply?.return?.file || image;
    await this.pageProvider.modalSuccess(this.nav, t('modules.access-key.facial-recognition.create_success'), image);
  };
}

import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { Header } from '../../../../components/header/header.component';
import { Pending } from '../../../../components/pending/pending.component';
import { TextPipe } from '../../../../app/texts';
import { SessionProvider } from '../../../../providers/session.provider';
import { OtherForm } from '../../../user/other-form.component';
import { UserProvider } from '../../../user/user.provider';

/** The signed-in user's own record. */
@Component({
  selector: 'me-index-page',
  imports: [Header, IonContent, Pending, OtherForm, TextPipe],
  template: `
    <q-header [title]="'modules.me.index.title' | t" />
    <ion-content>
      @if (user.hasValue()) {
        <other-form [user]="user.value()" />
      } @else {
        <q-pending [of]="user" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MePage {
  protected readonly user = rxResource({
    stream: () => {
      const { user, portal } = this.session.current()!;
      return this.userProvider.infoUserFullData(user!.id_user, portal?.id_portal);
    },
  });

  private readonly session = inject(SessionProvider);
  private readonly userProvider = inject(UserProvider);
}

import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { IntegrationUserProvider } from '@/modules/integration/integration-user.provider';
import { PersonCard } from '@/modules/user/person-card.component';
import type { UserInfo } from '@/modules/user/records';
import { SessionProvider } from '@/providers/session.provider';

/** A person as the platform knows it today, to be compared with what an external system has. */
@Component({
  selector: 'user-view',
  imports: [Header, IonContent, PersonCard, PortalLabel, TextPipe],
  template: `
    <q-header [title]="'modules.user.view.title' | t" />
    <ion-content>
      <q-portal-label [label]="'modules.user.view.check' | t" />
      <person-card [person]="user()" [details]="person" tellsNone />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserViewPage {
  readonly user = input.required<UserInfo>();

  protected readonly person = load(() => this.userProvider.info(this.session.idPortal()!, this.user().id_user));

  private readonly session = inject(SessionProvider);
  private readonly userProvider = inject(IntegrationUserProvider);
}

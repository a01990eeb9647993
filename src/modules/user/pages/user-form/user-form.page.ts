import { ChangeDetectionStrategy, Component, inject, input, numberAttribute } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { PersonForm } from '@/modules/user/person-form.component';
import { PageProvider } from '@/providers/page.provider';

/** Registers a person, or changes the data of the one that it is opened with. */
@Component({
  selector: 'user-form-page',
  imports: [Header, IonContent, PersonForm, TextPipe],
  template: `
    <q-header [title]="(id_user() ? 'modules.user.update.title' : 'modules.user.form.create_user') | t" />
    <ion-content>
      <person-form showPreferences [idUser]="id_user()" (saved)="close()" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserFormPage {
  readonly id_user = input(undefined, { transform: numberAttribute });
  readonly nav = inject<Nav<void>>(Nav);

  private readonly pageProvider = inject(PageProvider);

  protected close(): Promise<void> {
    const text = t(`modules.user.person-form.${this.id_user() ? 'updated' : 'created'}`);
    return this.pageProvider.modalSuccess(this.nav, text);
  }
}

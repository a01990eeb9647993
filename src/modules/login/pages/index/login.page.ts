import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '../../../../app/nav';
import { TextPipe } from '../../../../app/texts';
import { Header } from '../../../../components/header/header.component';

@Component({
  selector: 'login-page',
  imports: [Header, IonButton, IonContent, TextPipe],
  template: `
    <q-header title="Entrar" />
    <ion-content class="ion-padding">
      <ion-button expand="block" (click)="nav.push('about', {})">{{ 'common.continue' | t }}</ion-button>
      <ion-button expand="block" (click)="open()">Modal</ion-button>
      <ion-button expand="block" (click)="nav.push('camera')">Nada</ion-button>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LoginPage {
  protected readonly nav = inject(Nav);
  async open() {
    console.log('closed', await this.nav.modal('about').closed);
  }
}

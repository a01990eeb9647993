import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '../../../../app/nav';
import { TextPipe } from '../../../../app/texts';
import { Header } from '../../../../components/header/header.component';

@Component({
  selector: 'about-page',
  imports: [Header, IonButton, IonContent, TextPipe],
  template: `
    <q-header title="Sobre" />
    <ion-content class="ion-padding">
      <ion-button expand="block" (click)="nav.push('about')">{{ 'common.continue' | t }}</ion-button>
      <ion-button expand="block" (click)="nav.close('x')">Fechar</ion-button>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AboutPage {
  readonly nav = inject(Nav<string>);
  ionViewWillEnter() {
    console.log('enter');
  }
  ionViewWillLeave() {
    console.log('leave');
  }
}

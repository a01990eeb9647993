import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { environment } from '@/app/environment';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';

/** What the pages before the sign-in share: the client's logo over what the page offers, or why nobody can sign in. */
@Component({
  selector: 'login-frame',
  imports: [Header, IonButton, IonContent, TextPipe],
  templateUrl: './login-frame.component.html',
  styleUrl: './login-frame.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginFrame {
  protected readonly settings = environment;
}

import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { TextPipe } from '@/app/texts';

/** Shows what has been typed into a password field: `<ion-input type="password"><q-password-toggle slot="end" /></ion-input>` */
@Component({
  selector: 'q-password-toggle',
  imports: [IonButton, IonIcon, TextPipe],
  template: `
    <ion-button
      fill="clear"
      [attr.aria-label]="'components.forms.show_password' | t"
      [attr.aria-pressed]="shown()"
      (pointerdown)="$event.preventDefault()"
      (click)="toggle()"
    >
      <ion-icon slot="icon-only" aria-hidden="true" [name]="shown() ? 'eye' : 'eye-off'" />
    </ion-button>
  `,
  styles: `
    ion-button {
      width: 44px;
      height: 44px;
      min-height: 0;
      margin: -4px -8px -4px 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordToggle {
  protected readonly shown = signal(false);
  private readonly input = inject(IonInput);

  protected toggle() {
    this.shown.update(shown => !shown);
    this.input.type = this.shown() ? 'text' : 'password';
  }
}

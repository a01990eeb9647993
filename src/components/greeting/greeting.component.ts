import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { TextPipe } from '@/app/texts';
import { SessionProvider } from '@/providers/session.provider';
import { Avatar } from '../avatar/avatar.component';

/** Greets the signed-in user: `<q-greeting>escolha o portal…</q-greeting>` */
@Component({
  selector: 'q-greeting',
  imports: [Avatar, IonCard, TextPipe],
  template: `
    @if (session.user(); as user) {
      <ion-card>
        @if (withPhoto()) {
          <q-avatar [name]="user.name" [photo]="user.photo" />
        }
        <div>
          @if (user.name) {
            <h2>{{ 'common.hello' | t }} {{ user.name }},</h2>
          }
          <ng-content />
        </div>
      </ion-card>
    }
  `,
  styles: `
    ion-card {
      display: flex;
      align-items: flex-start;
      gap: 16px;
      padding: 16px;
      color: var(--ink-soft);
      font-size: 1rem;
      line-height: 1.45;
    }
    h2 {
      margin: 0;
      color: var(--ink);
      font-size: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Greeting {
  readonly withPhoto = input(true);

  protected readonly session = inject(SessionProvider);
}

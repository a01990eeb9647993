import { ChangeDetectionStrategy, Component, type OnInit, inject, input } from '@angular/core';
import { type AbstractControl, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { GutScore, Message } from '@/modules/message/records';

/** Asks how grave and how urgent the matter of a message is, and how fast it grows worse. Hands back its priority. */
@Component({
  selector: 'message-gut-page',
  imports: [Header, IonContent, IonSelect, IonSelectOption, ItemGroup, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="'modules.message.gut.title' | t" />
    <ion-content class="ion-padding">
      <form [formGroup]="form" (ngSubmit)="save()">
        @for (scale of scales; track scale.name) {
          <q-item-group [name]="scale.name">
            <ion-select [formControlName]="scale.name" [label]="scale.label">
              @for (option of scale.options; track option.value) {
                <ion-select-option [value]="option.value">{{ option.label }}</ion-select-option>
              }
            </ion-select>
          </q-item-group>
          <p>{{ scale.note }}</p>
        }
        <q-send-button />
      </form>
    </ion-content>
  `,
  styles: `
    p {
      margin: 8px 4px 20px;
      color: var(--ink-soft);
      font-size: 0.875rem;
      line-height: 1.4;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageGutPage implements OnInit {
  readonly message = input<Message>();
  readonly nav = inject<Nav<Pick<Message, 'gut' | 'priority' | 'priority_text'>>>(Nav);

  protected readonly scales = [scale('G', 'gravity'), scale('U', 'urgency'), scale('T', 'trend')];
  protected readonly form = inject(NonNullableFormBuilder).group({
    G: [0, chosen('gravity')],
    U: [0, chosen('urgency')],
    T: [0, chosen('trend')],
  });

  ngOnInit(): void {
    this.form.patchValue(this.message()?.gut ?? {});
  }

  protected save() {
    if (this.form.invalid) return;
    const gut: GutScore = this.form.getRawValue();
    const priority = gut.G * gut.U * gut.T;
    const words = this.scales.map(({ name, options }) => options[gut[name] - 1]!.label.split(':')[1]);
    void this.nav.close({ gut, priority, priority_text: `${priority} (${words.join(' / ')})` });
  }
}

type Scale = 'gravity' | 'urgency' | 'trend';

function scale(name: keyof GutScore, text: Scale) {
  const options = ([1, 2, 3, 4, 5] as const).map(value => ({
    value,
    label: t(`modules.message.gut.options.${name}.${value}`),
  }));
  return { name, options, label: t(`modules.message.gut.${text}`), note: t(`modules.message.gut.${text}_note`) };
}

/** Says in the scale's own words that it lacks a value. */
function chosen(scale: Scale) {
  const problem = t(`modules.message.gut.messages.error.${scale}_not_selected`);
  return ({ value }: AbstractControl) => (value ? null : { [problem]: true });
}

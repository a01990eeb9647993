/*
 * Draws the messages of one field, picked by its key from the list for the whole form. The type of
 * a message chooses its colour through a data attribute and, where there is one, its icon.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** What a rule of a task's own form says about one of its fields. */
export interface JsonLogicMessage {
  /** The field's key. */
  field: string;
  /**
   * The last member lets any string through while editors still suggest the four known ones. An
   * unknown type is drawn without a colour of its own and without an icon.
   */
  type: 'error' | 'warning' | 'success' | 'notice' | (string & {});
  message: string;
}

const icons: Record<string, string> = {
  warning: 'warning-outline',
  success: 'checkmark-circle-outline',
  notice: 'information-circle-outline',
};

/** The rules' messages for one field. Part of every `<q-item-group>`. */
@Component({
  selector: 'q-json-logic-message',
  imports: [IonIcon],
  template: `
    @for (message of messages(); track $index) {
      <p [attr.data-type]="message.type">
        @if (icons[message.type]; as icon) {
          <ion-icon [name]="icon" aria-hidden="true" />
        }
        {{ message.message }}
      </p>
    }
  `,
  styles: `
    p {
      margin: 6px 4px 0;
      font-size: 0.85rem;
    }
    ion-icon {
      vertical-align: -0.15em;
      font-size: 1.1em;
    }
    [data-type='error'] {
      color: var(--danger-ink);
    }
    [data-type='warning'] {
      color: var(--warning-ink);
    }
    [data-type='success'] {
      color: var(--success-ink);
    }
    [data-type='notice'] {
      color: var(--secondary-ink);
    }
  `,
  host: { 'aria-live': 'polite' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JsonLogicMessages {
  readonly name = input<string>();
  readonly jsonLogicMessages = input<JsonLogicMessage[]>([]);

  /**
   * Templates reach only members of the class, not constants beside it.
   */
  protected readonly icons = icons;
  /**
   * Messages keep their order. Without a name none is shown, since `field` is a string.
   */
  protected readonly messages = computed(() => this.jsonLogicMessages().filter(({ field }) => field === this.name()));
}

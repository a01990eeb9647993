import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { type Observable, firstValueFrom } from 'rxjs';
import { inTurn } from '@/app/in-turn';
import { Nav } from '@/app/nav';
import type { Option } from '@/components/fields/fields.component';
import { EnterLeavesDirective } from '@/components/enter-leaves/enter-leaves.directive';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { MaskDirective } from '@/components/mask/mask.directive';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { DoorChanges } from './load-doors';

/**
 * A setting that saves itself when the user has changed it: a line of text is changed once the user leaves it. What the
 * user enters stays, whatever the platform answers meanwhile; a choice that it refuses goes back. After each change the page
 * asks what there is now: a change may have arrived although its answer got lost.
 *
 *     <door-setting [label]="door.name_original" [saved]="door.name_device" [save]="saveName" [of]="door" />
 *
 * Buttons for a line of text go inside, with `slot="end"`.
 */
@Component({
  selector: 'door-setting',
  imports: [
    EnterLeavesDirective,
    IonCheckbox,
    IonInput,
    IonRadio,
    IonRadioGroup,
    IonSelect,
    IonSelectOption,
    ItemGroup,
    MaskDirective,
  ],
  template: `
    <q-item-group>
      @switch (kind()) {
        @case ('box') {
          <ion-checkbox justify="space-between" [checked]="!!value()" (ionChange)="change($event.detail.checked)">
            {{ label() }}
          </ion-checkbox>
        }
        @case ('radio') {
          <ion-radio-group [attr.aria-label]="label()" [value]="value()" (ionChange)="change($event.detail.value)">
            @for (option of options(); track option.code) {
              <ion-radio [value]="option.code">{{ option.label }}</ion-radio>
            }
          </ion-radio-group>
        }
        @case ('choices') {
          <ion-select multiple [label]="label()" [value]="value()" (ionChange)="change($event.detail.value)">
            @for (option of options(); track option.code) {
              <ion-select-option [value]="option.code">{{ option.label }}</ion-select-option>
            }
          </ion-select>
        }
        @default {
          <ion-input
            qEnterLeaves
            [label]="label()"
            [qMask]="kind() === 'number' ? '0000000000' : undefined"
            [value]="value()"
            (ionInput)="entered.set($any($event.detail.value ?? ''))"
            (ionBlur)="leave($event)"
          >
            <ng-content />
          </ion-input>
        }
      }
    </q-item-group>
  `,
  styles: `
    :host {
      display: block;
      margin-inline: 16px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DoorSetting<T extends string | boolean | string[], Row = unknown> {
  readonly label = input.required<string>();
  readonly kind = input<'text' | 'number' | 'box' | 'radio' | 'choices'>('text');
  readonly options = input<Option[]>([]);
  /** What the platform has. */
  readonly saved = input.required<T>();
  /** Sends a value to the platform. */
  readonly save = input.required<(value: T, of: Row) => Observable<unknown>>();
  /** What the setting belongs to, as the platform has answered last: `save` gets it too. */
  readonly of = input.required<Row>();
  /** What the user is told once it is saved. */
  readonly done = input.required<string>();
  /** Where on the screen that is said. */
  readonly position = input<'top' | 'bottom'>('bottom');
  /** What the user is told when it could not be, in place of the platform's own words or above them. */
  readonly failed = input<{ title?: string; text?: string }>();
  /** What the user is told who empties it. Without this text it may be empty. */
  readonly needed = input<string>();

  /** What the platform has by now. Each answer counts, also one that says the same as the one before the last change. */
  readonly stored = linkedSignal(() => {
    this.of();
    return this.saved();
  });
  /** What the user has entered and the platform does not have. */
  protected readonly entered = signal<T | undefined>(undefined);
  readonly value = computed(() => this.entered() ?? this.stored());

  /** The queue of the setting's changes: each is sent once the one before it has been answered. */
  readonly inTurn = inTurn();
  /** The last change that is on its way. */
  private sent?: { value: T };
  /** The last value that could not be saved. */
  private refused?: T;

  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly changes = inject(DoorChanges);
  private readonly isCurrent = inject(SessionProvider).watch();

  constructor() {
    // Saves what was typed when the page goes by the phone's back button: the field has not been left before.
    inject(DestroyRef).onDestroy(() => {
      if (!isWrittenSame(this.value(), this.refused)) void this.commit();
    });
  }

  protected change(value: unknown): void {
    this.entered.set(value as T);
    void this.commit();
  }

  /** The buttons in the field tell of their own focus, too. */
  protected leave({ target, currentTarget }: Event): void {
    if (target === currentTarget) void this.commit();
  }

  /** Sends what the user has entered, unless the platform has it or it is on its way. */
  async commit(): Promise<void> {
    // Whoever is signed out leaves the field too, with half a text in it.
    if (!this.isCurrent()) return;
    const entered = this.entered();
    // Blanks alone are no text.
    if (typeof entered === 'string' && !entered.trim()) this.entered.set('' as T);
    const value = this.value();
    if (isWrittenSame(value, this.sent ? this.sent.value : this.stored())) {
      // What has been typed and taken back is the platform's again: others may change it.
      if (!this.sent) this.entered.set(undefined);
      return;
    }
    if (!value && this.needed()) {
      this.entered.set(undefined);
      return this.pageProvider.showAlert(this.needed()!);
    }
    const sent = (this.sent = { value });
    const sending = this.inTurn(() => this.send(value));
    this.changes.add(sending);
    const isSaved = await sending;
    void this.nav.reload();
    if (this.sent !== sent) return;
    this.sent = undefined;
    // A text that was refused stays in its field, to be mended or sent again.
    if (isWrittenSame(this.value(), value) && (isSaved || this.kind() !== 'text')) this.entered.set(undefined);
  }

  private async send(value: T): Promise<boolean> {
    try {
      await firstValueFrom(this.save()(value, this.of()));
    } catch (error) {
      this.refused = value;
      await this.pageProvider.showError(error, this.failed());
      return false;
    }
    this.stored.set(value);
    this.refused = undefined;
    void this.pageProvider.showToast(this.done(), { position: this.position() });
    return true;
  }

  /** Drops what the user has entered. The platform may have something else by now than what it had. */
  reset(stored: T = this.stored()): void {
    this.stored.set(stored);
    this.entered.set(undefined);
  }
}

/** Numbers may come as texts too, and lists come anew each time. */
const isWrittenSame = (a: unknown, b: unknown) => String(a) === String(b);

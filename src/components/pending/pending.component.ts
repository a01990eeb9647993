import {
  ChangeDetectionStrategy,
  Component,
  type Signal,
  booleanAttribute,
  effect,
  inject,
  input,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { isCodeMissing } from '@/app/missing-code';
import { TextPipe, t } from '@/app/texts';
import { PageProvider, getErrorMessage, isRefusal, isSessionRefused } from '@/providers/page.provider';
import { Empty } from '../empty/empty.component';

/** A record or a list that is being loaded: see `load`. */
interface Awaited {
  isLoading: Signal<boolean>;
  isAsked?: Signal<boolean>;
  error: Signal<unknown>;
  reload(): unknown;
}

/**
 * Stands in for what a page can't show: it says that it is on its way, why it did not come, with a button to try again,
 * or that there is nothing. With `canRetry` there may soon be something, and the button stands there too. What `refused`
 * says takes the button's place where the platform has said no and trying again is of no use.
 *
 *     @if (bills.value(); as bills) { … } @else { <q-pending [of]="bills" [empty]="'modules.billing.index.empty' | t" /> }
 */
@Component({
  selector: 'q-pending',
  imports: [Empty, IonButton, IonSpinner, TextPipe],
  template: `
    @let error = of().error();
    @if (of().isLoading()) {
      <ion-spinner name="crescent" [attr.aria-label]="'common.loading' | t" />
    } @else if (error || of().isAsked?.() !== false) {
      @let isRefused = isRefusal(error);
      <q-empty
        [icon]="isRefused ? 'alert-circle' : error ? 'cloud-offline' : emptyIcon()"
        [text]="error ? message(error) : empty()"
        [search]="error ? '' : search()"
      >
        @if (isRefused && refused()) {
          {{ refused() }}
        } @else if (error || canRetry()) {
          <ion-button fill="outline" (click)="of().reload()">{{ 'common.retry' | t }}</ion-button>
        }
      </q-empty>
    }
  `,
  styles: `
    ion-spinner {
      display: block;
      margin: 30vh auto 0;
    }
    :host-context(q-section) ion-spinner {
      margin-block: 40px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Pending {
  readonly of = input.required<Awaited>();
  readonly empty = input(t('common.empty'));
  readonly emptyIcon = input('happy');
  /** What the platform has looked for. */
  readonly search = input('');
  readonly canRetry = input(false, { transform: booleanAttribute });
  readonly refused = input('');

  protected readonly message = getErrorMessage;
  protected readonly isRefusal = isRefusal;

  constructor() {
    const pageProvider = inject(PageProvider);
    // A refused token ends the session, whatever asked. Code that is missing may only come once the app is loaded anew.
    effect(() => {
      const error = this.of().error();
      if (isSessionRefused(error) || isCodeMissing(error)) void pageProvider.showError(error);
    });
  }
}

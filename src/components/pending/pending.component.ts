import { ChangeDetectionStrategy, Component, type Resource, effect, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TextPipe } from '@/app/texts';
import { PageProvider, getErrorCode, getErrorMessage } from '@/providers/page.provider';
import { Empty } from '../empty/empty.component';

/**
 * Stands in for what a page still waits for: it shows that it is on its way, or why it did not come and a button to try
 * again.
 *
 *     @if (options.hasValue()) { … } @else { <q-pending [of]="options" /> }
 */
@Component({
  selector: 'q-pending',
  imports: [Empty, IonButton, IonSpinner, TextPipe],
  template: `
    @if (of().isLoading()) {
      <ion-spinner name="crescent" [attr.aria-label]="'common.loading' | t" />
    } @else {
      <q-empty icon="cloud-offline" [text]="message(of().error())">
        <ion-button fill="outline" (click)="of().reload()">{{ 'common.retry' | t }}</ion-button>
      </q-empty>
    }
  `,
  styles: `
    ion-spinner {
      display: block;
      margin: 30vh auto 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Pending {
  readonly of = input.required<Resource<unknown> & { reload(): void }>();

  protected readonly message = getErrorMessage;

  constructor() {
    const pageProvider = inject(PageProvider);
    // A refused token ends the session, whatever asked.
    effect(() => {
      const error = this.of().error();
      if (getErrorCode(error) === 401) void pageProvider.showError(error);
    });
  }
}

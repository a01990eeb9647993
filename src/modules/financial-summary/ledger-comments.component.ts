import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TextPipe } from '@/app/texts';
import { ButtonComment } from '@/components/comment/button-comment.component';
import type { MonthComments, Subject } from './budget-comments';

/** Opens the comments on a month, an account or a posting, once they are there. */
@Component({
  selector: 'q-ledger-comments',
  imports: [ButtonComment, IonButton, IonIcon, IonSpinner, TextPipe],
  template: `
    @if (of().isKnown()) {
      <q-button-comment
        [attachment]="false"
        [subtitle]="subtitle()"
        [color]="color()"
        [comments]="of().on(about())"
        [api]="of().api"
        [params]="params()"
        [reload]="reload"
        (didDismiss)="of().follow(about(), $event)"
      />
    } @else if (first()) {
      @if (of().loaded.isLoading()) {
        <ion-spinner name="crescent" color="light" [attr.aria-label]="'common.loading' | t" />
      } @else if (of().loaded.error()) {
        <ion-button fill="clear" [attr.aria-label]="'common.retry' | t" (click)="of().loaded.need()">
          <ion-icon slot="icon-only" name="refresh" />
        </ion-button>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LedgerComments {
  readonly of = input.required<MonthComments>();
  /** Without an account or a posting they are about the whole month. What else there is goes along with each comment. */
  readonly about = input<Subject>({});
  readonly subtitle = input('');
  readonly color = input('primary');
  /** Tells of the page's comments that they are on their way, or did not come. */
  readonly first = input(false, { transform: booleanAttribute });

  protected readonly params = computed(() => {
    const { year, month } = this.of().month() ?? {};
    return { year, month, ...this.about() };
  });
  protected readonly reload = () => this.of().reload(this.about());
}

import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import type { MonthComments, Subject } from './budget-comments';

/** Opens the comments on a month, an account or a posting, once they are there, and says how many there are. */
@Component({
  selector: 'q-ledger-comments',
  imports: [IonButton, IonIcon, IonSpinner, TextPipe],
  template: `
    @if (of().loaded.value()) {
      <ion-button fill="clear" [color]="first() ? 'secondary' : 'primary'" [attr.aria-label]="label()" (click)="open()">
        <ion-icon aria-hidden="true" name="chatbox-ellipses" />
        &nbsp;{{ count() }}
      </ion-button>
    } @else if (first()) {
      @if (of().loaded.isLoading()) {
        <ion-spinner name="crescent" [attr.aria-label]="'common.loading' | t" />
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
    ion-spinner {
      margin-inline: 12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LedgerComments {
  readonly of = input.required<MonthComments>();
  /** Without an account or a posting they are about the whole month. What else there is goes along with each comment. */
  readonly about = input<Subject>({});
  readonly subtitle = input('');
  /** Stands at the page's title, and tells of the page's comments that they are on their way, or did not come. */
  readonly first = input(false, { transform: booleanAttribute });

  private readonly comments = computed(() => this.of().on(this.about()));
  protected readonly count = linkedSignal(() => this.comments().length);
  protected readonly label = computed(() => `${t('components.comment.comments')}: ${this.count()}`);

  private readonly nav = inject(Nav);

  protected async open(): Promise<void> {
    const [of, about, comments] = [this.of(), this.about(), this.comments()];
    const { closed } = this.nav.modal('CommentModal', {
      comments,
      subtitle: this.subtitle(),
      api: of.api,
      params: { ...of.month(), ...about },
      reload: () => of.reload(about),
    });
    const left = await closed;
    // What the user writes joins this very list.
    this.count.set(comments.length);
    of.follow(about, left);
  }
}

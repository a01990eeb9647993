import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IconPipe } from '@/app/icons';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import type { Comment } from './bubble.component';

/** Opens the comments on something, and says how many there are. */
@Component({
  selector: 'q-button-comment',
  imports: [IconPipe, IonButton, IonIcon],
  template: `
    <ion-button fill="clear" [color]="color() || 'secondary'" [attr.aria-label]="label()" (click)="openModal()">
      <ion-icon aria-hidden="true" [name]="icon() | icon" />
      @if (display_length()) {
        &nbsp;{{ count() }}
      }
    </ion-button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ButtonComment {
  readonly title = input('');
  readonly subtitle = input('');
  readonly color = input('');
  /** What the user writes is added to this very list, too. */
  readonly comments = input<Comment[] | null>();
  readonly attachment = input(true);
  readonly icon = input('chatbox-ellipses');
  readonly display_length = input(true);
  /** Where the comments are read and new ones are sent. */
  readonly api = input.required<string>();
  /** Sent with each comment. */
  readonly params = input<object>({});
  /** Reads the comments in place of a request to `api`. */
  readonly reload = input<() => Promise<Comment[] | null>>();
  /** The comments as the user has left them. Undefined when the user went back. */
  readonly didDismiss = output<Comment[] | undefined>();

  protected readonly count = linkedSignal(() => this.comments()?.length);
  protected readonly label = computed(() => `${t('components.comment.comments')}: ${this.count() ?? 0}`);

  private readonly nav = inject(Nav);

  protected async openModal(): Promise<void> {
    const comments = this.comments();
    const { closed } = this.nav.modal('CommentModal', {
      comments,
      title: this.title(),
      subtitle: this.subtitle(),
      attachment: this.attachment(),
      api: this.api(),
      params: this.params(),
      reload: this.reload(),
    });
    const left = await closed;
    this.count.set(comments?.length);
    this.didDismiss.emit(left);
  }
}

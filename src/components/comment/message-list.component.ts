import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TextPipe } from '@/app/texts';
import { Empty } from '../empty/empty.component';
import { Bubble, type Comment } from './bubble.component';

export type { Comment } from './bubble.component';

/**
 * A thread of comments that scrolls by itself. It starts at its end; while that is in sight it stays there, whatever
 * comes in and however the keyboard moves.
 */
@Component({
  selector: 'q-message-list',
  imports: [Bubble, Empty, TextPipe],
  templateUrl: './message-list.component.html',
  styleUrl: './message-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageList {
  readonly data = input.required<Comment[]>();
  /** A comment of the user's that is to be sent once more. */
  readonly resend = output<Comment>();

  /** How many comments have come in out of sight. */
  readonly unseen = computed(() => this.data().length - this.seen());

  private readonly isAtEnd = signal(true);
  private readonly seen = linkedSignal<{ rows: number; isAtEnd: boolean }, number>({
    source: () => ({ rows: this.data().length, isAtEnd: this.isAtEnd() }),
    computation: ({ rows, isAtEnd }, before) => (isAtEnd ? rows : Math.min(rows, before!.value)),
  });
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rows = viewChild.required<ElementRef<HTMLElement>>('rows');
  private readonly end = viewChild.required<ElementRef<HTMLElement>>('end');

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const sight = new IntersectionObserver(([end]) => this.isAtEnd.set(end!.isIntersecting), { root: this.element });
      const sizes = new ResizeObserver(() => {
        // Before the page is laid out nothing is in sight.
        if (!this.element.clientHeight) return;
        if (this.isAtEnd()) this.scrollToEnd('instant');
        sight.observe(this.end().nativeElement);
      });
      sizes.observe(this.element);
      sizes.observe(this.rows().nativeElement);
      destroyed.onDestroy(() => {
        sizes.disconnect();
        sight.disconnect();
      });
    });
  }

  scrollToEnd(behavior: ScrollBehavior = 'smooth'): void {
    this.isAtEnd.set(true);
    this.element.scrollTo({ top: this.element.scrollHeight, behavior });
  }
}

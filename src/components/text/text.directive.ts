import { Directive, ElementRef, booleanAttribute, effect, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { linkify } from './linkify';
import { contentOf, followLink } from './markup';

/**
 * A text of the platform: simple markup is followed as far as it is safe, any other text is shown as it is written. With
 * `links` the addresses in it can be tapped, with `pictures` it shows those that its markup names:
 * `<p [qText]="comment.text" links></p>`.
 */
@Directive({ selector: '[qText]', host: { 'class': 'q-text', '(click)': 'follow($event)' } })
export class TextDirective {
  readonly qText = input<string | number | null>();
  readonly links = input(false, { transform: booleanAttribute });
  readonly pictures = input(false, { transform: booleanAttribute });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const sanitizer = inject(DomSanitizer);
    effect(() => {
      const text = String(this.qText() ?? '');
      element.replaceChildren(...contentOf(text, sanitizer, this.pictures()));
      if (this.links()) linkify(element);
    });
  }

  protected readonly follow = followLink;
}

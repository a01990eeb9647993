import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  type ElementRef,
  TemplateRef,
  afterRenderEffect,
  contentChild,
  inject,
  input,
  linkedSignal,
  viewChildren,
} from '@angular/core';
import { IonList } from '@ionic/angular/ion-list';

const FIRST = 16;
const BLOCK = 8;

/** A row, or a block of them that is not drawn yet: it goes by the name of its first one. */
interface Part<T> {
  key: unknown;
  row: T;
  block?: Part<T>[];
}

/** How a row of `q-rows` looks. */
@Directive({ selector: '[qRow]' })
export class Row<T> {
  readonly of = input.required<readonly T[]>({ alias: 'qRowOf' });
  /** The field that tells a row from the others, by which it stays itself when the list changes. Else its place does. */
  readonly key = input<keyof T>(undefined, { alias: 'qRowKey' });
  /** Of most rows: the room that is kept for those to come. */
  readonly height = input(56, { alias: 'qRowHeight' });
  readonly template = inject<TemplateRef<{ $implicit: T }>>(TemplateRef);

  static ngTemplateContextGuard<T>(_: Row<T>, context: unknown): context is { $implicit: T } {
    return !!context;
  }
}

/**
 * A list that may be long, with rows as the page wants them. The first are drawn at once, the others block by block as the
 * user comes near them:
 * `<q-rows><ion-item *qRow="let door of doors(); key: 'id_device'">{{ door.name_device }}</ion-item></q-rows>`.
 */
@Component({
  selector: 'q-rows',
  imports: [IonList, NgTemplateOutlet],
  template: `
    <ion-list [lines]="lines()">
      <ng-content />
      @for (part of parts(); track part.key) {
        @if (part.block; as block) {
          <div #ahead class="ahead" [attr.data-index]="$index" [style.height.px]="block.length * row().height()"></div>
        } @else {
          <ng-container *ngTemplateOutlet="row().template; context: { $implicit: part.row }" />
        }
      }
    </ion-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Rows<T> {
  readonly lines = input<IonList['lines']>();

  protected readonly row = contentChild.required<Row<T>>(Row);
  /** What has been drawn stays so, wherever it moves. */
  protected readonly parts = linkedSignal<readonly T[], Part<T>[]>({
    source: () => this.row().of(),
    computation: (rows, previous) => {
      const drawn = new Set(previous?.value.filter(({ block }) => !block).map(({ key }) => key));
      const field = this.row().key();
      const parts: Part<T>[] = [];
      rows.forEach((row, i) => {
        const part = { key: field ? row[field] : i, row };
        const block = parts.at(-1)?.block;
        if (i < FIRST || drawn.has(part.key)) parts.push(part);
        else if (block && block.length < BLOCK) block.push(part);
        else parts.push({ ...part, block: [part] });
      });
      return parts;
    },
  });
  private readonly ahead = viewChildren<ElementRef<HTMLElement>>('ahead');

  constructor() {
    // Draws one block, and then looks anew: what a fast user has left behind meanwhile is not drawn.
    afterRenderEffect(onCleanup => {
      this.parts();
      if (!this.ahead().length) return;
      const observer = new IntersectionObserver(changes => {
        const near = changes.find(({ isIntersecting }) => isIntersecting);
        if (!near) return;
        const index = Number((near.target as HTMLElement).dataset['index']);
        this.parts.update(parts => parts.flatMap((part, i) => (i === index && part.block) || part));
      });
      for (const { nativeElement } of this.ahead()) observer.observe(nativeElement);
      onCleanup(() => observer.disconnect());
    });
  }
}

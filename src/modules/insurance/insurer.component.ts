/*
 * Shows the logo of the insurer that the environment names, and under it the notice that the
 * insurance is a demonstration.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { environment } from '@/app/environment';
import { TextPipe } from '@/app/texts';

/** Whose insurance a page shows, and that it is a demonstration. */
@Component({
  selector: 'q-insurer',
  imports: [TextPipe],
  template: `
    @if (insurer; as insurer) {
      <img [src]="insurer.logo" [alt]="insurer.name" />
    }
    <p class="notice info">{{ 'modules.insurance.demonstration' | t }}</p>
  `,
  styles: `
    img {
      display: block;
      width: 200px;
      margin: 20px auto 12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Insurer {
  /**
   * Without an insurer in the environment the logo is left out, but the notice stays.
   */
  protected readonly insurer = environment.insurer;
}

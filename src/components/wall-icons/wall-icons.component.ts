import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { textOn } from '@/app/colors';
import { openAddress } from '@/app/device';
import { IconPipe } from '@/app/icons';
import { Nav } from '@/app/nav';
import { PageLoader } from '@/app/navigation';
import type { PageName } from '@/app/pages';
import type { MenuEntry } from '@/app/records';
import { menuColors } from '@/app/theme';
import { ServiceModuleProvider } from '@/providers/service-module.provider';
import { SessionProvider } from '@/providers/session.provider';

const PALETTE = [
  'cornflowerblue',
  'coral',
  'darkmagenta',
  '#f89c27',
  'darkgreen',
  'darkcyan',
  'blueviolet',
  'darkslateblue',
];

/**
 * A wall of coloured cards, each of which opens something: `<q-wall-icons [items]="entries" />`. With the attribute
 * `compact` they are small.
 */
@Component({
  selector: 'q-wall-icons',
  imports: [IconPipe, IonIcon],
  template: `
    @for (entry of items(); track $index) {
      <button
        type="button"
        [style.background-color]="backgrounds()[$index]"
        [style.color]="inks()[$index]"
        (pointerdown)="prepare(entry)"
        (click)="openPage(entry)"
      >
        <ion-icon aria-hidden="true" [name]="entry.icon | icon" />
        <span>{{ entry.title }}</span>
      </button>
    }
  `,
  styleUrl: './wall-icons.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WallIcons {
  readonly items = input.required<MenuEntry[]>();
  /** For the entries without a colour of their own, in turn: the user's unless said otherwise. */
  readonly colors = input<string[]>();

  protected readonly backgrounds = computed(() => {
    const colors = this.colors() ?? menuColors() ?? PALETTE;
    return this.items().map(({ color }, i) => color || colors[i % colors.length]!);
  });

  /** White texts have a shadow, with which they can be read on all but the brightest colours. */
  protected readonly inks = computed(() =>
    this.backgrounds().map(color =>
      color.startsWith('var(') ? color.replace('--color-', '--on-') : textOn(color, 0.85),
    ),
  );

  private readonly nav = inject(Nav);
  private readonly loader = inject(PageLoader);
  private readonly session = inject(SessionProvider);
  private readonly serviceModule = inject(ServiceModuleProvider);

  /** Loads a page's code as soon as a finger touches its card, so that it is there once the finger has left it. */
  protected prepare({ page }: MenuEntry) {
    if (typeof page === 'string') this.loader.preload(page as PageName);
  }

  protected async openPage({ page, params, external, target, service_module }: MenuEntry) {
    if (service_module?.type === 'directory') {
      await this.nav.push('service-module-directory', { service_module });
    } else if (service_module) {
      await this.serviceModule.execute(service_module);
    } else if (typeof page === 'function') {
      page();
    } else if (page && page !== 'water_gas') {
      // "water_gas" stands for another application.
      if (params?.install) await this.session.registerInstall(params.install);
      await this.nav.open(page, params);
    } else if (external) {
      await openAddress(external, target ?? '_blank');
    }
  }
}

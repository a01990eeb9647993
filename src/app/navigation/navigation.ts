import { Injectable, inject } from '@angular/core';
import { UrlProvider } from '@/providers/url.provider';
import type { Modal, ModalOptions, ShownPage } from '../nav';
import type { PageName, PageParams, PageResult } from '../pages';
import { Layers } from './layers';

/** Navigation from anywhere, services included. Pages have a `Nav` of their own for what lies around them. */
@Injectable({ providedIn: 'root' })
export class Navigation {
  private readonly layers = inject(Layers);
  private readonly url = inject(UrlProvider);

  /** Makes a page the app's root page, with nothing below it and nothing above. */
  async setRoot<N extends PageName>(name: N, params?: PageParams<N>): Promise<boolean> {
    // Listed before the new page is there, which may open modals of its own.
    const above = this.layers.toLeave();
    const done = await this.layers.root.setPages([{ name, params }]);
    // Else a reload would open the page that the URL's query names.
    if (done) this.url.drop('page');
    for (const overlay of above) await (await overlay)?.dismiss();
    return done;
  }

  /** Opens a page above all that the user sees: on the app's own stack or, where something lies over it, as a modal. */
  push(name: string, params?: object): Promise<boolean> {
    const covered = this.layers.overlays().some(({ tagName }) => tagName !== 'ION-LOADING');
    return covered ? this.openModal(name, params).shown : this.layers.root.push(name, params);
  }

  modal<N extends PageName>(name: N, params?: PageParams<N>, options?: ModalOptions): Modal<PageResult<N>> {
    return this.openModal(name, params, options) as Modal<PageResult<N>>;
  }

  /** The same for a name that is only known at run time. */
  openModal(name: string, params?: object, options?: ModalOptions): Modal<unknown> {
    return this.layers.root.openModal(name, params, options);
  }

  /** The page that the user sees, with its parameters. Modals apart. */
  shownPage(): Promise<ShownPage | undefined> {
    return this.layers.root.shownPage();
  }

  /** The same, or the page in the topmost modal. */
  topPage(): Promise<ShownPage | undefined> {
    const stacks = this.layers.overlays().map(overlay => this.layers.stackIn(overlay));
    return (stacks.findLast(stack => stack) ?? this.layers.root).shownPage();
  }
}

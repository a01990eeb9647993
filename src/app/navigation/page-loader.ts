import { Injectable, type Type, inject } from '@angular/core';
import { SessionProvider } from '@/providers/session.provider';
import { UrlProvider } from '@/providers/url.provider';
import { environment } from '../environment';
import { isCodeMissing, offerReload } from '../missing-code';
import { type PageName, findPage } from '../pages';
import { loadTexts, t } from '../texts';

/** A page's name and its code. Several pages may share their code. */
export interface LoadedPage {
  name: PageName;
  type: Type<unknown>;
}

/** Fetches the pages' code, and knows which of them may be shown. */
@Injectable({ providedIn: 'root' })
export class PageLoader {
  private readonly url = inject(UrlProvider);
  private readonly session = inject(SessionProvider);

  /** Fetches pages that will probably be opened next. */
  preload(...names: PageName[]): void {
    for (const name of names) this.fetch(name).catch(() => undefined);
  }

  /**
   * A page's code. Undefined when there is no such page, or it can't be loaded or not be shown with these parameters: the
   * user has been told.
   */
  async load(name: string, params?: object): Promise<LoadedPage | undefined> {
    let problem = t('common.page_unavailable');
    const slow = setTimeout(() => (document.body.ariaBusy = 'true'), 300);
    try {
      const type = this.isComplete(name, params) && (await this.fetch(name));
      if (type) return { name: name as PageName, type };
    } catch (error) {
      console.error(error);
      if (findPage(name)?.guest || isCodeMissing(error)) return void (await offerReload());
      problem = t('common.send_error_message');
    } finally {
      clearTimeout(slow);
      document.body.ariaBusy = null;
    }
    const { showToast } = await import('../overlays');
    await showToast(problem);
    return undefined;
  }

  /** Whether a page gets the record that it can't do without, and the user the portal that it shows. */
  isComplete(name: string, params: object = {}): boolean {
    const { needs, orQuery, portal } = findPage(name) ?? {};
    const session = this.session.current();
    if (portal && session && !session.portal) return false;
    return !needs || (params as Record<string, unknown>)[needs] != null || !!(orQuery && this.url.get(orQuery));
  }

  /** A page's code, once the texts are there too. The first page's are from the start. */
  private async fetch(name: string) {
    const [page] = await Promise.all([findPage(name)?.load(), name !== environment.pages.login && loadTexts()]);
    return page?.default;
  }
}

import { ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DomSanitizer } from '@angular/platform-browser';
import { EMPTY, catchError, fromEvent, switchMap, take, takeUntil } from 'rxjs';
import { t } from '@/app/texts';
import { contentOf, followLink } from '@/components/text/markup';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/**
 * Has a page show the portal's privacy notice, if there is one, when it opens: `showPrivacyNotice()` stands in the page's
 * constructor. With `again` it comes each time that the user comes back to the page.
 */
export function showPrivacyNotice({ again = false } = {}): void {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const api = inject(ApiProvider);
  const pageProvider = inject(PageProvider);
  const session = inject(SessionProvider);
  const sanitizer = inject(DomSanitizer);
  const ask = () =>
    api
      .get<{ lgpd_data_message: string | null } | null>(
        path`portal/${session.idPortal()!}/general_ledger_transaction/data-message-lgpd`,
      )
      .pipe(
        catchError(() => EMPTY),
        takeUntil(fromEvent(page, 'ionViewWillLeave')),
      );
  fromEvent(page, 'ionViewWillEnter')
    .pipe(switchMap(ask), take(again ? Infinity : 1), takeUntilDestroyed())
    .subscribe(answer => {
      const notice = answer?.lgpd_data_message;
      if (!notice) return;
      const title = t('modules.financial-summary.pages.division-account.field.alert');
      const text = document.createElement('div');
      text.append(...contentOf(notice, sanitizer, false));
      text.addEventListener('click', followLink);
      void pageProvider.showAlert(text, title, t('common.continue'));
    });
}

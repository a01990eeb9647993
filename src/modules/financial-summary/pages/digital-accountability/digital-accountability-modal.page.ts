/*
 * Loads the access report of a folder and, separately, whether the user belongs to the
 * administration. The report is handed to `ReadReport` as the loader itself; the sentence with the
 * button is put inside it once `canSend` is true. Sending a notification posts for the same folder
 * and then reads the report again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { load } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { ReadReport, type RegisterAccessReport } from '@/components/read-report/read-report.component';
import type { AccountabilityFolder } from '@/modules/financial-summary/folders';
import { ApiProvider, path } from '@/providers/api.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Who was told of a month's folder, and who has opened it. The administration can have everybody told again. */
@Component({
  selector: 'digital-accountability-modal',
  imports: [ReadReport, TextPipe],
  template: `
    <q-read-report [of]="report">
      @if (canSend()) {
        <p>
          {{ 'modules.financial-summary.pages.digital-accountability.send-notification' | t }}
          <button type="button" (click)="sendNotification()">{{ 'common.click_here' | t }}</button>
        </p>
      }
    </q-read-report>
  `,
  styles: `
    p {
      margin: 16px;
      color: var(--ink-soft);
      font-size: 0.875rem;
      line-height: 1.45;
    }
    /* It ends the sentence, and is still as large as a finger. */
    button {
      margin: -12px 0;
      padding: 12px 0;
      color: var(--primary-ink);
      font: inherit;
      font-weight: 600;
      text-decoration: underline;
      background: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DigitalAccountabilityModalPage {
  readonly folder = input.required<AccountabilityFolder>();

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly configLoader = inject(ConfigLoader);
  private readonly pageProvider = inject(PageProvider);

  /**
   * The address is built inside the function because a required input cannot be read yet while the
   * fields are being set up.
   */
  protected readonly report = load(() => this.api.getWithCache<RegisterAccessReport>(this.path('register-access')));
  private readonly config = load(() =>
    this.configLoader.load<{ all?: { permissions?: { administradora?: boolean } } }>({ all: ['permissions'] }),
  );
  /**
   * Undefined until the configuration has arrived, and when the permission is missing from it;
   * either way the button stays hidden.
   */
  protected readonly canSend = computed(() => this.config.value()?.all?.permissions?.administradora);

  /**
   * Undefined from `waitFor` ends it without the success message and without a refresh. Any other
   * answer, null included, counts as sent.
   */
  protected async sendNotification() {
    const sending = this.api.post(this.path('send-notification'));
    if ((await this.pageProvider.waitFor(sending)) === undefined) return;
    void this.pageProvider.showToast(t('modules.financial-summary.common.success'));
    await this.report.refresh();
  }

  /**
   * Both actions take the portal from the session and not from the folder.
   */
  private path(action: 'register-access' | 'send-notification') {
    return path`digital-accountability/${this.folder().id}/${action}?id_portal=${this.session.idPortal()!}`;
  }
}

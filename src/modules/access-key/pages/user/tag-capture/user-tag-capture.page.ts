import { ChangeDetectionStrategy, Component, DestroyRef, inject, input } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { formatDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, UserError, t } from '@/app/texts';
import { type Enrolment, ReaderForm } from '@/modules/access-key/reader-form.component';
import type { AccessControlDevice } from '@/modules/access-key/records';
import { AccessControlReportFilter } from '@/modules/access-report/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';

/** How often the platform is asked for the tag, and with what pause before each time. */
const TRIES = 5;
const PAUSE = 5000;

/** Registers the tag that is held to a reader. */
@Component({
  selector: 'user-tag-capture-page',
  imports: [ReaderForm, TextPipe],
  template: `
    <q-reader-form
      [title]="'modules.access-key.tag.title' | t"
      [device]="device()"
      [button]="'modules.access-key.tag.form.capture' | t"
      [capture]="capture"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserTagCapturePage {
  readonly device = input.required<AccessControlDevice>();
  readonly nav = inject<Nav<unknown>>(Nav);

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly destroyed = inject(DestroyRef);

  protected readonly capture = async (request: Enrolment) => {
    const text = t('modules.access-key.tag.form.capture-message');
    const code = await this.pageProvider.waitFor(this.waitForTag(request), { text });
    if (!code) return;
    const confirmed = await this.pageProvider.confirm({
      title: t('modules.access-key.tag.form.found_title'),
      message: t('modules.access-key.tag.form.found', { code }),
      yes: t('common.confirm'),
      no: t('common.cancel'),
    });
    if (confirmed) await this.register({ ...request, credential: code });
  };

  /**
   * The number of the tag that the reader has read since now, as the platform's report of accesses has it. Undefined
   * when the page is gone.
   */
  private async waitForTag({ id_portal, device }: Enrolment): Promise<string | undefined> {
    const filter = {
      ...new AccessControlReportFilter(),
      devices: [device],
      date_start: formatDate(Date.now(), 'YYYY-MM-DD'),
      time_start: formatDate(Date.now(), 'HH:mm'),
    };
    for (let tries = 0; tries < TRIES; tries++) {
      await new Promise(next => setTimeout(next, PAUSE));
      if (this.destroyed.destroyed) return undefined;
      const report = this.api.post<{ credential?: { code: string } }[] | null>(
        path`access-control/access-tag-report?id_portal=${id_portal}`,
        filter,
      );
      const code = (await firstValueFrom(report, { defaultValue: null }))?.[0]?.credential?.code;
      if (code) return code;
    }
    throw new UserError(t('modules.access-key.tag.form.not_found'));
  }

  private async register(tag: Enrolment & { credential: string }) {
    const text = t('modules.access-key.tag.form.capture-success');
    const failed = { title: t('modules.access-key.tag.form.error') };
    const reply = await this.pageProvider.waitFor(this.api.post('access-control/user/tag', tag), { text, failed });
    if (reply !== undefined)
      await this.pageProvider.modalSuccess(this.nav, t('modules.access-key.tag.form.success'), reply);
  }
}

import { Injectable, inject } from '@angular/core';
import { openAddress } from '@/app/device';
import { formatDate } from '@/app/format';
import { t } from '@/app/texts';
import type { ListTap } from '@/components/list/list-config';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { BillingProvider } from './billing.provider';
import type { Billing } from './records';

const EMAIL = /^[\w.%+-]+@[A-Za-z\d.-]+\.[A-Za-z]{2,}$/;

/** What the user can do with a slip that is to be paid. */
@Injectable({ providedIn: 'root' })
export class SlipActions {
  private readonly billingProvider = inject(BillingProvider);
  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  /** Follows a tap on a slip or on one of its icons. What the administration says of the slip comes first. */
  async follow({ row: slip, icon }: ListTap<Billing>): Promise<void> {
    if (slip.payment_date) await this.explainPaid(slip);
    else if (slip.annotation)
      await this.pageProvider.confirm({ title: slip.annotation, yes: t('common.ok'), no: t('common.cancel') });
    else if (icon === 'right') await this.pageProvider.copy(slip.digitable_line!, t('modules.billing.index.copied'));
    else if (icon === 'extra') await this.sendMail(slip);
    else await this.offer(slip);
  }

  private async explainPaid(slip: Billing) {
    const title = t('modules.billing.index.paid_billing');
    if (slip.can_download_paid_billing) {
      const message = t('modules.billing.index.download_paid_billing');
      if (await this.pageProvider.confirm({ title, message, yes: t('common.ok'), no: t('common.cancel') }))
        await this.download(slip);
    } else {
      const date = `${t('modules.billing.view.payment_date')}: ${formatDate(slip.payment_date)}`;
      await this.pageProvider.showAlert(date, title, t('common.ok'));
    }
  }

  /** Also to somebody else: the user's own address is only a suggestion. */
  private async sendMail(slip: Billing) {
    await this.pageProvider.prompt({
      title: t('modules.billing.sendMail.title'),
      message: t('modules.billing.sendMail.text'),
      placeholder: t('modules.billing.sendMail.email'),
      type: 'email',
      value: this.session.user()?.user,
      yes: t('common.send'),
      no: t('common.no'),
      accept: email => this.sendTo(email.trim(), slip),
    });
  }

  private async sendTo(email: string, slip: Billing) {
    if (!EMAIL.test(email)) {
      await this.pageProvider.showError(t('modules.billing.sendMail.invalidEmail'));
      return false;
    }
    const sending = this.billingProvider.communicate(this.session.idPortal()!, slip, email);
    const failed = { text: t('modules.billing.sendMail.error') };
    if ((await this.pageProvider.waitFor(sending, { failed })) === undefined) return false;
    void this.pageProvider.showAlert(t('modules.billing.sendMail.success'), t('common.success'));
    return true;
  }

  private async offer(slip: Billing) {
    const { situation, link_bank } = slip;
    const titles: Partial<Record<Billing['situation'], string>> = {
      overdue: t('modules.billing.index.payment_status'),
      canceled: t('modules.billing.index.canceled_status'),
    };
    await this.pageProvider.showActions(titles[situation] ?? '', [
      situation !== 'canceled' && {
        text: t('modules.billing.index.download_billing'),
        icon: 'cloud-download',
        run: () => this.download(slip),
      },
      situation === 'overdue' &&
        link_bank && {
          text: t('modules.billing.index.recalculate_billing'),
          icon: 'calculator',
          run: () => this.recalculate(link_bank),
        },
    ]);
  }

  private download({ id_unit_billing, id_unit }: Billing) {
    const id_portal = this.session.idPortal()!;
    return this.filesProvider.openFile(
      path`billing_unit/${id_unit_billing}/file?id_portal=${id_portal}&id_unit=${id_unit}`,
    );
  }

  /** The bank's page begins with the original slip. */
  private async recalculate(link_bank: string) {
    const question = {
      title: t('modules.billing.recalculate_billing.redirect'),
      message: t('modules.billing.recalculate_billing.reminder'),
      yes: t('common.continue'),
      no: t('common.cancel'),
    };
    if (await this.pageProvider.confirm(question))
      await openAddress(`${link_bank}&id_portal=${this.session.idPortal()}`);
  }
}

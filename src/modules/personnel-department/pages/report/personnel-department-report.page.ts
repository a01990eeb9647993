/*
 * Builds the form that belongs to the requested report, sends its values together with some
 * defaults and handles the answer in one of two ways. A payment list is asked for as JSON and kept
 * in a signal for display; any other report is asked for as a PDF, whose link is opened. Title,
 * form and request type all come from the report input, while the optional employee and config
 * only add to the request.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRange } from '@ionic/angular/ion-range';
import dayjs from 'dayjs';
import { openAddress } from '@/app/device';
import { formatDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Section } from '@/components/section/section.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { PageProvider } from '@/providers/page.provider';
import {
  type Employee,
  type PersonnelDepartmentConfig,
  PersonnelDepartmentProvider,
} from '@/modules/personnel-department/personnel-department.provider';
import { type ReportCode, makeReportForm } from './report-forms';

interface EmployeePayment {
  description: string;
  date_payment?: string | null;
  /**
   * Left as unknown because only its truthiness is used. Note that the text "0" would count as
   * confirmed.
   */
  confirmed?: unknown;
}

/** Asks for a report of the personnel department: a list of payments, which is shown here, or a file, which is opened. */
@Component({
  selector: 'personnel-department-report-page',
  imports: [
    Fields,
    Header,
    IonCard,
    IonCardContent,
    IonContent,
    IonRange,
    ItemDate,
    ItemGroup,
    List,
    ReactiveFormsModule,
    Section,
    SendButton,
    TextPipe,
  ],
  templateUrl: './personnel-department-report.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PersonnelDepartmentReportPage {
  readonly report = input.required<ReportCode>();
  /** Whom the report is about, where it is about one. */
  readonly employee = input<Employee>();
  readonly config = input<PersonnelDepartmentConfig>();

  protected readonly title = computed(() => t(`modules.personnel-department.${this.report()}.title`));
  /**
   * Computed, so the same form object lasts as long as the report stays the same. Calling
   * makeReportForm anew on each read would lose what the user has entered.
   */
  protected readonly setup = computed(() => makeReportForm(this.report()));
  /**
   * Undefined means that there is no result to show, which differs from an empty list.
   */
  protected readonly payments = signal<EmployeePayment[] | undefined>(undefined);
  protected readonly list: ListConfig<EmployeePayment> = {
    item: {
      title: 'description',
      subtitle: ({ date_payment }) =>
        date_payment && `${t('modules.personnel-department.payment-list.date_payment')}: ${formatDate(date_payment)}`,
      description: ({ confirmed }) =>
        `${t('modules.personnel-department.payment-list.confirmed')}: ${t(confirmed ? 'common.yes' : 'common.no')}`,
      iconLeft: 'calendar',
      textWrap: true,
    },
  };

  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly personnel = inject(PersonnelDepartmentProvider);

  protected async save() {
    const { form } = this.setup();
    // Checked here as well, so that no request goes out with an invalid form, however save was
    // called.
    if (form.invalid) return;
    // Clears the earlier result first. Otherwise old payments would remain beside the new choice
    // while waiting, or after a request that brings nothing.
    this.payments.set(undefined);
    const today = dayjs();
    // Later entries win: the form's own year and month replace today's, which only fill in for
    // forms without them. The month gets 1 added because dayjs counts from 0, so March is 2 there
    // and 3 here. The type comes last so that nothing can override it, and "payment-list" is sent
    // as "payment_list".
    const query = {
      year: today.year(),
      month: today.month() + 1,
      ...form.getRawValue(),
      ...(this.employee() && { id_employee: this.employee()!.id_employee }),
      type: this.report().replaceAll('-', '_'),
    };
    const ask = <T>(format: 'json' | 'pdf') =>
      this.pageProvider.waitFor(this.personnel.getReport<T>(format, query, this.config()));
    if (this.report() === 'payment-list') {
      const payments = await ask<EmployeePayment[]>('json');
      // Three outcomes are told apart. An array is shown, even an empty one, since it is truthy;
      // null brings the "not found" message; undefined means that the wait gave no answer, and
      // nothing more is done here.
      if (payments) this.payments.set(payments);
      else if (payments === null) await this.pageProvider.showError(t('common.register_not_found'));
    } else {
      const file = await ask<{ link?: string }>('pdf');
      // The user may have left the page while the file was being prepared, and it should not open
      // over another page then. A null answer passes this test and leads to openAddress without a
      // link.
      if (file !== undefined && !this.nav.isLeft) await openAddress(file?.link);
    }
  }
}

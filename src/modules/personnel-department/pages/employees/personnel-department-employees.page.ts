/*
 * Loads the employees as a JSON report and shows them in a list, with photo, position and
 * admission date where these are known. Tapping an employee opens a choice of two reports, and the
 * chosen one opens the report page with that employee already set. While the loader has no value,
 * the pending component takes the list's place.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { formatDate, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { PageProvider } from '@/providers/page.provider';
import {
  type Employee,
  PersonnelDepartmentProvider,
} from '@/modules/personnel-department/personnel-department.provider';

/** The condominium's employees, each with the reports about them. */
@Component({
  selector: 'personnel-department-employees-page',
  imports: [Header, IonContent, List, Pending, Refresher, TextPipe],
  template: `
    <q-header [title]="'modules.personnel-department.employees.title' | t" />
    <ion-content>
      <q-refresher />
      @if (employees.value(); as employees) {
        <q-list [data]="employees" [config]="config" (itemsAction)="showReports($event.row)" />
      } @else {
        <q-pending emptyIcon="people" [of]="employees" [empty]="'modules.personnel-department.employees.empty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PersonnelDepartmentEmployeesPage {
  /**
   * The list comes from the same report call that the report page uses, here with a fixed type and
   * no settings.
   */
  protected readonly employees = load(() => this.personnel.getReport<Employee[]>('json', { type: 'employees' }));
  protected readonly config: ListConfig<Employee> = {
    item: {
      title: 'name',
      // Without an admission date the subtitle is falsy, so no label is left standing without its
      // date.
      subtitle: ({ admission_date }) =>
        admission_date && `${t('modules.personnel-department.employees.admission')}: ${formatDate(admission_date)}`,
      // Each part is labelled only if it has a value, so joinTexts may be given falsy parts.
      description: ({ job, title }) =>
        joinTexts(
          [
            job && `${t('modules.personnel-department.employees.official_position')}: ${job}`,
            title && `${t('modules.personnel-department.employees.function')}: ${title}`,
          ],
          ' / ',
        ),
      // The photo arrives as bare base64, so the data prefix is added to make it an address for an
      // image.
      avatar: ({ photo }) => photo && `data:image/jpeg;base64,${photo}`,
      // The opposite case of the avatar: a row has either the photo or the person icon, and an
      // empty photo text counts as none.
      iconLeft: ({ photo }) => (photo ? null : 'person'),
      textWrap: true,
    },
  };

  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly personnel = inject(PersonnelDepartmentProvider);

  protected async showReports(employee: Employee) {
    // The report code serves twice, as part of the title's text key and as the input of the report
    // page. A new code therefore needs a text of its own.
    const entry = (report: 'payment-receipt' | 'payment-list', icon: string) => ({
      text: t(`modules.personnel-department.${report}.title`),
      icon,
      // The result of modal is dropped on purpose with void, so run returns nothing to wait for.
      // The names in the object are those of the report page's inputs.
      run: () => void this.nav.modal('personnel-department-report', { report, employee }),
    });
    await this.pageProvider.showActions(employee.name, [
      entry('payment-receipt', 'receipt'),
      entry('payment-list', 'list'),
      { text: t('common.cancel'), icon: 'close', role: 'cancel' },
    ]);
  }
}

/*
 * Builds a menu from the department's settings, which it loads first. The settings decide which
 * entries appear, and tapping one opens either the employee list or the report page for its code.
 * A user without access gets a notice above the list; the empty message is kept for users who have
 * access but no entries, so that the two never appear together.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { ConfigLoader } from '@/providers/config-loader';
import type { PersonnelDepartmentSettings } from '@/modules/personnel-department/personnel-department.provider';
import type { ReportCode } from '../report/report-forms';

interface Entry {
  icon: string;
  /** The report that it asks for. The other entry lists the employees. */
  report?: ReportCode;
}

/** What the user may see of the condominium's employees. */
@Component({
  selector: 'personnel-department-index-page',
  imports: [Empty, Header, IonContent, List, Pending, Refresher, TextPipe],
  template: `
    <q-header [title]="'common.pages.personnel_department' | t" />
    <ion-content>
      <q-refresher />
      @if (settings.value()) {
        @if (!department()?.has_access) {
          <p class="notice danger">{{ 'modules.personnel-department.messages.error.no_access' | t }}</p>
        }
        @if (entries().length || !department()?.has_access) {
          <q-list [data]="entries()" [config]="list" (itemsAction)="open($event.row)" />
        } @else {
          <q-empty icon="people" [text]="'common.empty' | t" />
        }
      } @else {
        <q-pending [of]="settings" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PersonnelDepartmentIndexPage {
  protected readonly settings = load(() =>
    this.configLoader.load<PersonnelDepartmentSettings>({ personnel_department: ['has_access', 'config'] }),
  );
  /**
   * Undefined until the settings have loaded, so its readers use optional access.
   */
  protected readonly department = computed(() => this.settings.value()?.personnel_department);
  protected readonly entries = computed((): Entry[] => {
    // The empty object stands in while there is no config. All three flags are then undefined and
    // the menu is empty, where destructuring undefined would throw.
    const { has_permission_view, residents_can_view, is_employee } = this.department()?.config ?? {};
    const all: Entry[] = [
      { icon: 'people' },
      { icon: 'copy', report: 'payroll-analytic' },
      { icon: 'sunny', report: 'vacation' },
      { icon: 'calculator', report: 'payment-projection' },
    ];
    // The user's own receipts, which depend on being an employee and not on the right to view
    // others.
    const own: Entry = { icon: 'logo-usd', report: 'payment-receipt' };
    // The two groups add up: a viewer who is also an employee gets five entries, an employee
    // without viewing rights gets one. The has_access flag has no say here and only affects what
    // the template shows around the list.
    return [...(has_permission_view || residents_can_view ? all : []), ...(is_employee ? [own] : [])];
  });
  protected readonly list: ListConfig<Entry> = {
    item: {
      // An entry without a report falls back to the employees key, in line with open, which takes
      // it to the employee list.
      title: ({ report }) => t(`modules.personnel-department.${report ?? 'employees'}.title`),
      iconLeft: ({ icon }) => icon,
      textWrap: true,
    },
  };

  private readonly configLoader = inject(ConfigLoader);
  private readonly nav = inject(Nav);

  protected open({ report }: Entry) {
    // The config goes along because the report page passes it on to its request. No employee is
    // given, not even for the user's own receipts, so that request carries no id_employee.
    if (report) this.nav.modal('personnel-department-report', { report, config: this.department()?.config });
    else this.nav.modal('personnel-department-employees');
  }
}

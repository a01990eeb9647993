/*
 * Shows a fixed menu of payroll topics as a wall of icons. It loads nothing itself: the page
 * behind an entry fetches its own data for the signed-in user.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { MenuEntry } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';

/** What the portal's employees look up about their own work. */
@Component({
  selector: 'payroll-index-page',
  imports: [Header, IonContent, TextPipe, WallIcons],
  template: `
    <q-header [title]="'common.pages.payroll' | t" />
    <ion-content>
      <q-wall-icons [items]="pages" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PayrollIndexPage {
  /**
   * The page names must match the keys under which the pages are registered, such as payslip and
   * leave-of-absence. The titles are looked up once, when the page is created.
   */
  protected readonly pages: MenuEntry[] = [
    { page: 'payslip', title: t('modules.payroll.index.items.payslip.title'), icon: 'copy', color: '#B01255' },
    {
      page: 'leave-of-absence',
      title: t('modules.payroll.index.items.leave_of_absence.title'),
      icon: 'man',
      color: 'darkmagenta',
    },
    { page: '', title: t('modules.payroll.index.items.vacation.title'), icon: 'sunny', color: '#797986' },
  ];
}

import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import dayjs from 'dayjs';
import { formatDate, toDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import type { ListTap } from '@/components/list/list.component';
import type { MaintenancePlan } from '@/modules/maintenance/records';
import { FilesProvider } from '@/providers/files.provider';

/** What is looked after in the building, and when its next turn comes. */
@Component({
  selector: 'maintenance-index-page',
  imports: [ListPage, TextPipe],
  template: `
    <q-list-page
      api="maintenance"
      [title]="'common.pages.maintenance' | t"
      [params]="{ name: search() }"
      [(search)]="search"
      [empty]="'modules.maintenance.index.empty' | t"
      [config]="config"
      (itemsAction)="open($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MaintenancePage {
  protected readonly search = signal('');
  protected readonly config: ListConfig<MaintenancePlan> = {
    item: {
      title: 'name',
      subtitle: ({ next_maintenance }) =>
        next_maintenance
          ? `${t('modules.maintenance.index.next_maintenance')}: ${formatDate(next_maintenance)}`
          : t('modules.maintenance.index.without_next_maintenance'),
      iconLeft: 'build',
      iconLeftClass: urgency,
      iconExtra: ({ files }) => !!files?.length,
      iconExtraClass: ({ files }) => (files?.every(({ is_image }) => is_image) ? 'images' : 'attach'),
      iconExtraLabel: t('modules.maintenance.view.maintenance_files'),
      textWrap: true,
    },
  };

  private readonly filesProvider = inject(FilesProvider);
  private readonly nav = inject(Nav);

  protected open({ row: maintenance, icon }: ListTap<MaintenancePlan>) {
    if (icon) void this.filesProvider.openFiles(maintenance.files);
    else this.nav.modal('maintenance-view', { maintenance });
  }
}

/** The colour of a plan: one day late is still on time. */
function urgency({ next_maintenance }: MaintenancePlan) {
  const days = toDate(next_maintenance)?.startOf('day').diff(dayjs().startOf('day'), 'day') ?? Infinity;
  if (days < -1) return 'danger';
  return days < 7 ? 'warning' : 'success';
}

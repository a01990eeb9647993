import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { formatDate } from '@/app/format';
import type { Portal } from '@/app/records';
import type { ListItemConfig } from '@/components/list/list.component';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { AccessReportResults } from '@/modules/access-report/access-report-results.component';
import { type AccessControlReportFilter, type Person, labelOf } from '@/modules/access-report/records';
import { known } from './asked-report';

interface AccessReportEntry {
  person_name?: string | null;
  /** All of the person's units, as one text. */
  units_names?: string | null;
  zone_name?: string | null;
  situation?: number | string | null;
  time?: string | null;
  /** As the access-control system calls it. */
  opening_type?: string | null;
  photo?: string | null;
}

/** Lists the accesses that the portal's access-control system has recorded. */
@Component({
  selector: 'access-control-integration-report-access-report-page',
  imports: [AccessReportResults],
  template: `<access-report-results [request]="request" [item]="item" [filter]="filter()" [user]="user()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ReportAccessReportPage {
  readonly portal = input.required<Pick<Portal, 'id_portal'>>();
  readonly user = input<Person>();
  readonly filter = input.required<Partial<AccessControlReportFilter>>();

  protected readonly item: ListItemConfig<AccessReportEntry> = {
    title: ({ person_name, units_names }) => `${known(person_name)} - (${known(units_names)})`,
    subtitle: ({ zone_name }) => known(zone_name),
    description: ({ situation, time }) =>
      `${labelOf('situations', situation)}: ${formatDate(time, 'DD/MM/YYYY HH:mm:ss')}`,
    extra: ({ opening_type }) => known(opening_type),
    avatar: 'photo',
    avatarName: ({ person_name }) => person_name ?? '?',
    textWrap: true,
  };

  private readonly integration = inject(AccessControlIntegrationProvider);
  protected readonly request = () =>
    this.integration.getAccessReport<AccessReportEntry>(this.portal().id_portal, this.filter());
}

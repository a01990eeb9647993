import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { Portal } from '@/app/records';
import { t } from '@/app/texts';
import type { ListItemConfig } from '@/components/list/list.component';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { AccessReportResults } from '@/modules/access-report/access-report-results.component';
import type { AccessControlReportFilter, Person } from '@/modules/access-report/records';
import { known } from '../reports/asked-report';

interface MonitoringAccessReportEntry {
  Evento?: {
    /** The premises: who lives there, their number, and what was set off. */
    Imovel?: { Morador?: string | null; Id2?: number | string | null; Acionamento?: string | null } | null;
    DataHora?: string | null;
    Ocorrencia?: string | null;
  } | null;
  photo?: string | null;
}

/** Lists the events that the provider has recorded that monitors the portal. */
@Component({
  selector: 'access-control-integration-report-access-report-moni-page',
  imports: [AccessReportResults],
  template: `<access-report-results [request]="request" [item]="item" [filter]="filter()" [user]="user()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ReportAccessReportMoniPage {
  readonly portal = input.required<Pick<Portal, 'id_portal'>>();
  readonly user = input<Person>();
  readonly filter = input.required<Partial<AccessControlReportFilter>>();

  protected readonly item: ListItemConfig<MonitoringAccessReportEntry> = {
    title: ({ Evento }) => `${known(Evento?.Imovel?.Morador)} - (${known(Evento?.Imovel?.Id2)})`,
    subtitle: ({ Evento }) => known(Evento?.Imovel?.Acionamento),
    description: ({ Evento }) => {
      const date = Evento?.DataHora;
      return date && t('modules.access-control-integration.report.access.occurred', { date });
    },
    extra: ({ Evento }) => known(Evento?.Ocorrencia),
    avatar: 'photo',
    avatarName: ({ Evento }) => Evento?.Imovel?.Morador ?? '?',
    textWrap: true,
  };

  private readonly integration = inject(AccessControlIntegrationProvider);
  protected readonly request = () =>
    this.integration.getAccessReport<MonitoringAccessReportEntry>(this.portal().id_portal, this.filter());
}

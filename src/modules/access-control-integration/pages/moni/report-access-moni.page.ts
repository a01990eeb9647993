import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import {
  AccessReportFilter,
  type Choice,
  periodControls,
  toOptions,
} from '@/modules/access-report/access-report-filter.component';
import { type Person, getOccurrences } from '@/modules/access-report/records';
import { SessionProvider } from '@/providers/session.provider';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { askReport, unitChoice } from '../reports/asked-report';

/** Asks which events the provider that monitors the portal is to report. */
@Component({
  selector: 'access-control-integration-report-access-moni-page',
  imports: [AccessReportFilter],
  template: `
    <access-report-filter [form]="form" [choices]="choices" [advanced]="advanced()" [of]="devices" (asked)="search()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ReportAccessMoniPage {
  readonly user = input<Person>();

  protected readonly form = inject(NonNullableFormBuilder).group({
    type: 'access',
    ...periodControls(new Date()),
    devices: [[] as (number | string)[]],
    units: [[] as number[]],
    occurrences: [[] as number[]],
  });
  protected readonly devices = load(() => this.integration.getDevices(this.session.idPortal()!));
  protected readonly choices: Choice[] = [
    {
      name: 'occurrences',
      label: t('modules.access-control-integration.report.access.occurrences'),
      options: getOccurrences(),
    },
  ];
  protected readonly advanced = computed((): Choice[] => [
    {
      name: 'devices',
      label: t('modules.access-control-integration.report.access.devices'),
      options: toOptions(this.devices, ({ id_device, name_device, name }) => ({
        code: id_device,
        label: name_device || name || String(id_device),
      })),
    },
    unitChoice(this.session.portal()),
  ]);

  private readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);

  protected search(): void {
    const report = askReport(this.form.getRawValue(), this.session.current()!, this.user());
    this.nav.modal('access-control-integration-report-access-report-moni', report);
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import {
  AccessReportFilter,
  type Choice,
  periodControls,
  toId,
  toOptions,
} from '@/modules/access-report/access-report-filter.component';
import { type Person, getOpeningTypes, getSituations } from '@/modules/access-report/records';
import { SessionProvider } from '@/providers/session.provider';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { askReport, unitChoice } from './asked-report';

/** Asks which accesses the portal's access-control system is to report. Another page may hold it, for one person. */
@Component({
  selector: 'access-control-integration-report-access',
  imports: [AccessReportFilter],
  template: `
    <access-report-filter [form]="form" [choices]="choices" [advanced]="advanced()" [of]="zones" (asked)="search()" />
  `,
  styles: ':host(:not(.ion-page)) { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ReportAccessPage {
  readonly user = input<Person>();

  protected readonly form = inject(NonNullableFormBuilder).group({
    type: 'access',
    ...periodControls(new Date()),
    zones: [[] as number[]],
    units: [[] as number[]],
    situations: [[] as number[]],
    opening_types: [[] as number[]],
  });
  protected readonly zones = load(() => this.integration.getZones(this.session.idPortal()!));
  protected readonly choices: Choice[] = [
    {
      name: 'opening_types',
      label: t('modules.access-control-integration.report.access.opening_types'),
      options: getOpeningTypes(),
    },
  ];
  protected readonly advanced = computed((): Choice[] => [
    {
      name: 'zones',
      label: t('modules.access-control-integration.report.access.zones'),
      options: toOptions(this.zones, ({ id_zone, name }) => ({ code: toId(id_zone), label: name })),
    },
    unitChoice(this.session.portal()),
    {
      name: 'situations',
      label: t('modules.access-control-integration.report.access.situation'),
      options: getSituations(),
    },
  ]);

  private readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);

  protected search(): void {
    const report = askReport(this.form.getRawValue(), this.session.current()!, this.user());
    this.nav.modal('access-control-integration-report-access-report', report);
  }
}

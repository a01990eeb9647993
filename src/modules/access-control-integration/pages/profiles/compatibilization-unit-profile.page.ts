import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { unitLabel } from '@/app/format';
import type { Unit } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { type LinkGrid, LinkGridPage } from '@/modules/access-control-integration/link-grid-page.component';
import type { AccessProfile } from '@/modules/access-control-integration/records';
import { SessionProvider } from '@/providers/session.provider';
import { UnitProvider } from '@/providers/structure.provider';
import { structureProfileLinks } from './profile-links';

/** The access profiles by unit, which come before those of its block. */
@Component({
  selector: 'access-control-integration-compatibilization-unit-profile',
  imports: [LinkGridPage, TextPipe],
  template: `
    <link-grid-page
      [title]="'modules.access-control-integration.compatibilization_access_profiles.title' | t"
      [of]="units"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationUnitProfilePage {
  private readonly unitProvider = inject(UnitProvider);
  private readonly common = structureProfileLinks('unit');

  protected readonly units: LinkGrid<Unit, AccessProfile> = {
    ...this.common,
    help: [
      ...this.common.help,
      t('modules.access-control-integration.compatibilization_access_profiles.help.priority'),
    ],
    load: id_portal => this.unitProvider.getAllByPortal(id_portal),
    id: ({ id_unit }) => id_unit,
    text: unitLabel,
    caption: inject(SessionProvider).portal()?.nomenclatures.unit,
  };
}

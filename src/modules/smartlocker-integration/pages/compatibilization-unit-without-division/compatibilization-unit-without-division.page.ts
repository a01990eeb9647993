import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { joinTexts } from '@/app/format';
import type { Unit } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import type { VendorUnit } from '@/modules/integration/records';
import { unitPairing } from '@/modules/integration/unit-pairing';
import { keyOf } from '@/modules/pairing/pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';
import { PairingPage } from '@/modules/pairing/pairing-page.component';
import { UnitProvider } from '@/providers/structure.provider';

/** Pairs the portal's units with those of lockers that know no blocks: there the name holds it, as in "Torre A - 11". */
@Component({
  selector: 'smartlocker-integration-compatibilization-unit-without-division',
  imports: [PairingPage, TextPipe],
  template: `
    <q-pairing-page
      [title]="'modules.access-control-integration.compatibilization_unit_without_division.title' | t"
      [of]="units"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationUnitWithoutDivisionPage {
  protected readonly units: PairingConfig<Unit, VendorUnit> = {
    ...unitPairing({
      help: system => t('modules.smartlocker.structure.help', { system }),
      removeAll: t(
        'modules.access-control-integration.compatibilization_unit_without_division.messages.remove_all_unit',
      ),
    }),
    category: 'smart_locker',
    load: ({ id_portal }) => this.unitProvider.getAllByPortal(id_portal),
    ownKeys: ({ division, name }) => [keyOf(division, name).replace('\n', ' - ')],
    vendorKeys: ({ name }) => [keyOf(name)],
    ownText: ({ division, name }) => joinTexts([division, name]).toLocaleLowerCase(),
    vendorText: ({ name }) => name?.toLocaleLowerCase() ?? '',
    choosesByText: true,
    createsAll: true,
  };

  private readonly unitProvider = inject(UnitProvider);
}

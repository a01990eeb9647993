import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { Unit } from '@/app/records';
import { joinTexts } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import type { VendorUnit } from '@/modules/integration/records';
import { unitPairing } from '@/modules/integration/unit-pairing';
import { keyOf } from '@/modules/pairing/pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';
import { PairingPage } from '@/modules/pairing/pairing-page.component';
import { UnitProvider } from '@/providers/structure.provider';

/** Pairs all units of the portal with those of an access-control system, whatever their blocks are paired with. */
@Component({
  selector: 'access-control-integration-compatibilization-unit-without-division',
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
      help: () => t('modules.access-control-integration.compatibilization_unit_without_division.help'),
      removeAll: t(
        'modules.access-control-integration.compatibilization_unit_without_division.messages.remove_all_unit',
      ),
    }),
    category: 'access_control',
    system: t('modules.access-control-integration.system'),
    load: ({ id_portal }) => this.unitProvider.getAllByPortal(id_portal),
    ownKeys: keysOf,
    vendorKeys: keysOf,
    ownText: textOf,
    vendorText: textOf,
    choosesByText: true,
    automatic: { creates: true },
  };

  private readonly unitProvider = inject(UnitProvider);
}

type Place = Pick<VendorUnit, 'division' | 'name'>;

/** The surest match is in the block of the same name. */
function keysOf({ division, name }: Place) {
  return [keyOf(division, name), keyOf(name)];
}

function textOf({ division, name }: Place) {
  return joinTexts([division, name]).toLocaleLowerCase();
}

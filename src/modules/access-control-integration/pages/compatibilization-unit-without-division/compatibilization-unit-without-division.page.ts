import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { Unit } from '@/app/records';
import { joinTexts } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import type { VendorUnit } from '@/modules/access-control-integration/records';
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
    category: 'access_control',
    system: t('modules.access-control-integration.system'),
    group: 'unit',
    id: 'id_unit',
    load: ({ id_portal }) => this.unitProvider.getAllByPortal(id_portal),
    all: 'portal_unit_all',
    create: 'portal_unit_create',
    ownKeys: keysOf,
    vendorKeys: keysOf,
    createsUnmatched: true,
    ownText: textOf,
    vendorText: textOf,
    choosesByText: true,
    automatic: { creates: true },
    texts: {
      help: () => t('modules.access-control-integration.compatibilization_unit_without_division.help'),
      select: t('modules.access-control-integration.compatibilization_unit.view.select'),
      new: t('modules.access-control-integration.compatibilization_unit.view.add_new'),
      create: t('modules.access-control-integration.compatibilization_unit.messages.create_unit'),
      remove: t('modules.access-control-integration.compatibilization_unit.messages.remove_unit'),
      removeAll: t(
        'modules.access-control-integration.compatibilization_unit_without_division.messages.remove_all_unit',
      ),
      creating: t('modules.access-control-integration.compatibilization_unit.messages.loading_creating'),
      pairing: t('modules.access-control-integration.compatibilization_unit.messages.loading_compatibilizing'),
    },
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

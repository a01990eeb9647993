/*
 * Configures the shared pairing page for units, starting from the common unit pairing and
 * replacing how units are loaded and matched. Loading the portal's units also notes the names of
 * their blocks, and the keys of the system's units depend on these names. So a unit is matched by
 * block and name, or by name alone where its block is unknown to the portal.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { tap } from 'rxjs';
import { joinTexts } from '@/app/format';
import type { Unit } from '@/app/records';
import { normalizeString } from '@/app/search';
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
  /**
   * The order matters: a key written after the spread replaces the one of the same name that
   * unitPairing brings.
   */
  protected readonly units: PairingConfig<Unit, VendorUnit> = {
    ...unitPairing({
      help: () => t('modules.access-control-integration.compatibilization_unit_without_division.help'),
      removeAll: t(
        'modules.access-control-integration.compatibilization_unit_without_division.messages.remove_all_unit',
      ),
    }),
    category: 'access_control',
    system: t('modules.access-control-integration.system'),
    load: ({ id_portal }) =>
      this.unitProvider.getAllByPortal(id_portal).pipe(
        tap(units => {
          // Has to be set before vendorKeys is called, or units of known blocks would be matched
          // by name alone too. Null units give an empty set.
          this.blocks = new Set(units?.map(({ division }) => normalizeString(division)));
          // Without this, a system's unit with no block would count as one of a known block and
          // lose its key by name alone.
          this.blocks.delete('');
        }),
      ),
    // The system may call the blocks otherwise. A unit of one that it calls the same belongs to no other.
    ownKeys: ({ division, name }) => [keyOf(normalizeString(division), name), keyOf(name)],
    vendorKeys: ({ division, name }) => {
      const block = normalizeString(division);
      // If the portal has a block A, the system's unit 101 of A gets no key by name and cannot end
      // up with 101 of block B. A unit 101 of a block unknown here can match by its name.
      return [keyOf(block, name), this.blocks.has(block) ? '' : keyOf(name)];
    },
    ownText: textOf,
    vendorText: textOf,
    choosesByText: true,
    automatic: { creates: true },
  };

  /** The names of the portal's own. */
  private blocks = new Set<string>();
  private readonly unitProvider = inject(UnitProvider);
}

/**
 * Serves both sides, so that texts differing in case alone come out equal.
 */
function textOf({ division, name }: Pick<VendorUnit, 'division' | 'name'>) {
  return joinTexts([division, name]).toLocaleLowerCase();
}

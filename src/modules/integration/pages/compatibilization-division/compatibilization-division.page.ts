/*
 * Describes to the shared pairing page how a portal's blocks are matched with those of an external
 * system. What depends on the kind of system, access control or smart lockers, comes from the
 * page's name by way of `kindOf`; the rest is the same for both. The configuration is mostly
 * functions and texts, and the pairing page does the work with them.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import type { VendorDivision } from '@/modules/integration/records';
import { kindOf } from '@/modules/integration/kind';
import { keyOf } from '@/modules/pairing/pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';
import { PairingPage } from '@/modules/pairing/pairing-page.component';
import { type Division, DivisionProvider } from '@/providers/structure.provider';

/** Pairs the portal's blocks with those of an external system. */
@Component({
  selector: 'integration-compatibilization-division',
  imports: [PairingPage, TextPipe],
  template: `<q-pairing-page [title]="'modules.access-control-integration.structure.title' | t" [of]="divisions" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationDivisionPage {
  /**
   * Has to stand above `divisions`, which spreads it at once while the fields are being set.
   */
  private readonly kind = kindOf(inject(Nav));
  protected readonly divisions: PairingConfig<Division, VendorDivision> = {
    ...this.kind.pairing,
    group: 'division',
    id: 'id_division',
    // Runs only when called, so it may use the provider that is injected further down.
    load: ({ id_portal }) => this.divisionProvider.findAll(id_portal, { with_administrative: true }),
    all: 'portal_division_all',
    create: 'portal_division_create',
    // Both sides build their key from the name in the same way, so blocks are matched by name and
    // not by id.
    ownKeys: ({ name }) => [keyOf(name)],
    vendorKeys: ({ name }) => [keyOf(name)],
    createsUnmatched: true,
    ownText: ({ name }) => name,
    texts: {
      help: this.kind.structure.help,
      select: t('modules.access-control-integration.compatibilization_division.view.select'),
      new: t('modules.access-control-integration.compatibilization_division.view.add_new'),
      create: t('modules.access-control-integration.compatibilization_division.messages.create_division'),
      remove: t('modules.access-control-integration.compatibilization_division.messages.remove_division'),
      creating: t('modules.access-control-integration.compatibilization_division.messages.loading_creating'),
      pairing: t('modules.access-control-integration.compatibilization_division.messages.loading_compatibilizing'),
    },
  };

  private readonly divisionProvider = inject(DivisionProvider);
}

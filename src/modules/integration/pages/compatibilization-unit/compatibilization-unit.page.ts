/*
 * Describes to the shared pairing page how units are matched, one block at a time. Loading fetches
 * the units, the blocks of both sides and the links between blocks, and fills two signals on the
 * way: the portal's blocks and their partners. The selection follows from the first, and from the
 * second whether the chosen block is paired. Keys, filter and message all read these signals, so
 * they answer rightly only after loading. Coming back to the page loads it anew.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { forkJoin, map, tap } from 'rxjs';
import { Nav } from '@/app/nav';
import type { Unit } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { ItemGroup } from '@/components/item-group/item-group.component';
import type { VendorDivision, VendorUnit } from '@/modules/integration/records';
import { kindOf } from '@/modules/integration/kind';
import { unitPairing } from '@/modules/integration/unit-pairing';
import type { ConnectorLink } from '@/modules/pairing/connector-link';
import { keyOf } from '@/modules/pairing/pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';
import { PairingPage } from '@/modules/pairing/pairing-page.component';
import { type Division, DivisionProvider, UnitProvider } from '@/providers/structure.provider';

/**
 * Pairs the portal's units with those of an external system, block by block. A unit belongs to one of the block
 * with which its own is paired.
 */
@Component({
  selector: 'integration-compatibilization-unit',
  imports: [IonSelect, IonSelectOption, ItemGroup, PairingPage, TextPipe],
  template: `
    <q-pairing-page [title]="'modules.access-control-integration.structure.title' | t" [of]="units">
      @if (divisions().length) {
        <q-item-group>
          <ion-select
            interface="action-sheet"
            [label]="'modules.access-control-integration.compatibilization_unit.view.division_select' | t"
            [value]="selected()"
            (ionChange)="selected.set($event.detail.value)"
          >
            @for (division of divisions(); track division.id_division) {
              <ion-select-option [value]="division.id_division">
                {{ division.id_division }} - {{ division.name }}
              </ion-select-option>
            }
          </ion-select>
        </q-item-group>
      }
    </q-pairing-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationUnitPage {
  private readonly nav = inject(Nav);
  private readonly kind = kindOf(this.nav);
  protected readonly divisions = signal<Division[]>([]);
  /** The block that the page shows, and saves. */
  protected readonly selected = linkedSignal<Division[], number | undefined>({
    source: this.divisions,
    // Keeps the choice through a new load if the block is still there, and otherwise takes the
    // first. With 5 chosen, blocks 3 and 5 leave it at 5, blocks 3 and 4 make it 3, and an empty
    // list makes it undefined.
    computation: (divisions, last) =>
      (divisions.find(({ id_division }) => id_division === last?.value) ?? divisions[0])?.id_division,
  });
  /** With which block of the system each of the portal's is paired. Several may share one. */
  private readonly partners = signal(new Map<string, string>());

  /**
   * Later properties win: the kind's settings over the general ones for units, and those written
   * out here over both.
   */
  protected readonly units: PairingConfig<Unit, VendorUnit> = {
    ...unitPairing({
      help: system =>
        `${this.kind.structure.help(system)} ${t('modules.access-control-integration.compatibilization_unit.help')}`,
    }),
    ...this.kind.pairing,
    // `forkJoin` emits once all four have answered, and fails if one of them fails. The `tap`
    // comes before the `map`, so blocks and partners are set by the time the units are handed on.
    load: ({ id_portal, run }) =>
      forkJoin({
        units: this.unitProvider.getAllByPortal(id_portal),
        divisions: this.divisionProvider.findAll(id_portal, { with_administrative: true }),
        theirs: run<VendorDivision[] | null>('portal_division_all', { replace_url_params: { id_portal } }),
        links: run<ConnectorLink[] | null>('connector_link_all', { replace_url_params: { group: 'division' } }),
      }).pipe(
        tap(({ divisions, theirs, links }) => {
          // Ids are turned into text here and in the map, since a Set or Map takes 7 and "7" for
          // different keys. If the system reports no blocks, the set is empty.
          const ids = new Set(theirs?.map(({ id_division }) => String(id_division)));
          // A link to a block that the system no longer reports is passed over, so the portal's
          // block counts as unpaired.
          const known = (links ?? []).filter(({ id_vendor }) => ids.has(String(id_vendor)));
          this.divisions.set(divisions ?? []);
          // The first link counts.
          this.partners.set(
            new Map(known.toReversed().map(({ id_gateway, id_vendor }) => [String(id_gateway), String(id_vendor)])),
          );
        }),
        map(({ units }) => units),
      ),
    // A unit's own block is translated into its partner first. If block 3 is paired with 12, its
    // unit "101" is keyed by "12" and "101", the same two parts as the system's unit "101" in
    // block 12.
    ownKeys: ({ id_division, name }) => [keyOf(this.partners().get(String(id_division)), name)],
    vendorKeys: ({ id_division, name }) => [keyOf(id_division, name)],
    // Holds a unit to the partner of its own block, even where another block has one of the same
    // name.
    fits: (own, vendor) => isSameId(this.partners().get(String(own.id_division)), vendor.id_division),
    // Nothing is shown for an unpaired block, as its units have no block to be matched with.
    shows: ({ id_division }) => this.isPaired() && isSameId(id_division, this.selected()),
    // Speaks up only when there are blocks and the chosen one is unpaired. With no blocks at all
    // there is nothing to choose, and so no message.
    problem: () =>
      this.isPaired() || !this.divisions().length
        ? undefined
        : t('modules.access-control-integration.compatibilization_unit.messages.division_not_compatible'),
    ownText: ({ name }) => name,
  };
  /**
   * May stand below `units`, whose functions read it only later.
   */
  private readonly isPaired = computed(() => this.partners().has(String(this.selected())));

  private readonly divisionProvider = inject(DivisionProvider);
  private readonly unitProvider = inject(UnitProvider);
  private isLeft = false;

  /** A block may have been paired meanwhile, in the other tab. */
  protected ionViewWillEnter() {
    // The first time the page is entered it has not been left, so nothing is loaded twice.
    if (this.isLeft) void this.nav.reload();
  }

  protected ionViewDidLeave() {
    this.isLeft = true;
  }
}

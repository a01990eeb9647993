import type { Nav } from '@/app/nav';
import { type PageName, findPage } from '@/app/pages';
import { t } from '@/app/texts';
import type { PairingConfig, VendorRecord } from '@/modules/pairing/pairing-config';

/** What tells the pages of one kind of external systems from the same pages of another. */
export interface Kind {
  /** The page with all systems of the kind that a portal has, and what heads it. */
  index: 'access-control-integration-index' | 'smartlocker-integration-index';
  title: string;
  icon: string;
  /** How the systems are paired: see `PairingConfig`. */
  pairing: Pick<PairingConfig<object, VendorRecord>, 'category' | 'byInstall' | 'system' | 'automatic'>;
  structure: { division: PageName; unit: PageName; help: (system: string) => string };
  /** Where a maker of such systems chooses the portal for a condominium. */
  compatiblePortal: 'access-control-provider-compatible-portal' | 'smartlocker-provider-compatible-portal';
}

/** The kind that the page is for, as the page table has it. */
export function kindOf({ name }: Nav): Kind {
  return findPage(name)?.kind === 'smart_locker' ? smartLockers() : accessControl();
}

const accessControl = (): Kind => ({
  index: 'access-control-integration-index',
  title: t('modules.access-control-integration.index.title'),
  icon: 'key',
  pairing: {
    category: 'access_control',
    system: t('modules.access-control-integration.system'),
    automatic: { hidesSave: true },
  },
  structure: {
    division: 'access-control-integration-compatibilization-division',
    unit: 'access-control-integration-compatibilization-unit',
    help: () => t('modules.access-control-integration.structure.help'),
  },
  compatiblePortal: 'access-control-provider-compatible-portal',
});

const smartLockers = (): Kind => ({
  index: 'smartlocker-integration-index',
  title: t('modules.smartlocker.index.title'),
  icon: 'lock',
  pairing: { category: 'smart_locker', byInstall: true, automatic: {} },
  structure: {
    division: 'smartlocker-integration-compatibilization-division',
    unit: 'smartlocker-integration-compatibilization-unit',
    help: system => t('modules.smartlocker.structure.help', { system }),
  },
  compatiblePortal: 'smartlocker-provider-compatible-portal',
});

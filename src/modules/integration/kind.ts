import type { Nav } from '@/app/nav';
import type { PageName } from '@/app/pages';
import type { ApplicationCategory } from '@/app/records';
import { t } from '@/app/texts';

/** What tells the pages of one kind of external systems from the same pages of another. */
export interface Kind {
  /** Heads the page with all systems of the kind. */
  title: string;
  icon: string;
  /** How the systems are paired: see `PairingConfig`. */
  pairing: { category: ApplicationCategory; byInstall?: boolean; system?: string };
  structure: { division: PageName; unit: PageName; help: (system: string) => string };
}

/** The kind whose page this is: each opens the shared pages by names of its own. */
export function kindOf({ name }: Nav): Kind {
  return name.startsWith('smartlocker') ? smartLockers() : accessControl();
}

const accessControl = (): Kind => ({
  title: t('modules.access-control-integration.index.title'),
  icon: 'key',
  pairing: { category: 'access_control', system: t('modules.access-control-integration.system') },
  structure: {
    division: 'access-control-integration-compatibilization-division',
    unit: 'access-control-integration-compatibilization-unit',
    help: () => t('modules.access-control-integration.structure.help'),
  },
});

const smartLockers = (): Kind => ({
  title: t('modules.smartlocker.index.title'),
  icon: 'lock',
  pairing: { category: 'smart_locker', byInstall: true },
  structure: {
    division: 'smartlocker-integration-compatibilization-division',
    unit: 'smartlocker-integration-compatibilization-unit',
    help: system => t('modules.smartlocker.structure.help', { system }),
  },
});

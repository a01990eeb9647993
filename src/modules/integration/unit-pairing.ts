import type { Unit } from '@/app/records';
import { t } from '@/app/texts';
import type { VendorUnit } from '@/modules/integration/records';
import type { PairingConfig } from '@/modules/pairing/pairing-config';

type Texts = PairingConfig<Unit, VendorUnit>['texts'];

/** What all pages have in common that pair units. `texts` are those that differ. */
export const unitPairing = (texts: Pick<Texts, 'help' | 'removeAll'>) =>
  ({
    group: 'unit',
    id: 'id_unit',
    all: 'portal_unit_all',
    create: 'portal_unit_create',
    createsUnmatched: true,
    texts: {
      select: t('modules.access-control-integration.compatibilization_unit.view.select'),
      new: t('modules.access-control-integration.compatibilization_unit.view.add_new'),
      create: t('modules.access-control-integration.compatibilization_unit.messages.create_unit'),
      remove: t('modules.access-control-integration.compatibilization_unit.messages.remove_unit'),
      creating: t('modules.access-control-integration.compatibilization_unit.messages.loading_creating'),
      pairing: t('modules.access-control-integration.compatibilization_unit.messages.loading_compatibilizing'),
      ...texts,
    },
  }) satisfies Partial<PairingConfig<Unit, VendorUnit>>;

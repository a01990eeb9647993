import type { Portal } from '@/app/records';
import { t } from '@/app/texts';

/** What the portal calls the other people of one's home: "Outros moradores". */
export const othersTitle = (portal: Portal | undefined): string =>
  `${t('common.pages.others')} ${(portal?.nomenclatures.user_plural ?? t('modules.user.index.title')).toLowerCase()}`;

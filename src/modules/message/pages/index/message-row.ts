import { joinTexts } from '@/app/format';
import { findText, t } from '@/app/texts';
import type { ListItemConfig } from '@/components/list/list.component';
import { type Message, subjectOf } from '@/modules/message/records';

const pollColours = { scheduled: 'badge-blue', ongoing: 'badge-green', closed: 'badge-orange' };

/** The state of a poll, as far as lists tell it. */
function pollOf({ surveys }: Message) {
  const status = surveys?.[0]?.status;
  return status === 'canceled' ? undefined : status;
}

/** How a list shows a message. */
export const messageRow: ListItemConfig<Message> = {
  title: subjectOf,
  subtitle: ({ type, to_gestor_portal }) =>
    joinTexts([type?.name || type?.title, to_gestor_portal?.portal_provider_category?.category?.title]),
  badgeSubtitle: message => {
    const poll = pollOf(message);
    return poll && findText(`modules.message.index.poll.${poll}`);
  },
  badgeSubtitleClass: message => pollColours[pollOf(message)!],
  description: ({ owner }) => owner?.name && t('modules.message.index.by') + owner.name,
  avatar: ({ owner }) => owner?.photo,
  avatarName: ({ owner }) => owner?.name,
  textWrap: true,
};

import { t } from '@/app/texts';
import type { PageProvider } from '@/providers/page.provider';

/**
 * Sends what the user decides on something that waits for moderation. Whoever refuses it is asked for the reason, where
 * the other side gets one. Gives whether the platform has taken the decision, or nothing when the user gives no reason.
 */
export async function decide(
  pageProvider: PageProvider,
  path: string,
  approve: boolean,
  withReason = false,
): Promise<boolean | undefined> {
  let decided: boolean | undefined;
  const send = async (reason = '') => {
    decided = false;
    await pageProvider.sendRequest<{ error?: string } | null>(
      'post',
      path,
      withReason ? { reason } : undefined,
      async answer => {
        if (answer?.error) return void (await pageProvider.showError(answer.error));
        decided = true;
        void pageProvider.showToast(t('modules.message.messages.moderate.moderated'), { position: 'top' });
      },
    );
    return decided;
  };
  if (approve || !withReason) return send();
  await pageProvider.prompt({
    title: t('modules.message.actions.action.special.refuse.title'),
    message: t('modules.message.actions.action.special.refuse.label'),
    placeholder: t('modules.message.actions.action.special.refuse.placeholder'),
    accept: send,
  });
  return decided;
}

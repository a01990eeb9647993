import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider, isUnanswered } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Survey, SurveyVote } from './records';

export interface VoteOptions {
  /** Reads the poll anew, when the vote has failed. */
  read?: () => Promise<Survey | undefined>;
  toast?: 'top' | 'bottom';
}

@Injectable({ providedIn: 'root' })
export class SurveyProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);

  /**
   * Sends a vote: once, whatever happens. Gives the poll as it is then, and tells the user, only when the vote counts.
   */
  async vote(survey: Survey, vote: SurveyVote, { read, toast }: VoteOptions = {}): Promise<Survey | undefined> {
    const { id_survey, me_voted } = survey;
    const id_portal = this.session.idPortal()!;
    const loading = this.pageProvider.waiting();
    let now = survey;
    try {
      const request = this.api.post(path`survey/${id_survey}/vote?id_portal=${id_portal}`, vote, { timeout: 30_000 });
      await firstValueFrom(request, { defaultValue: null });
    } catch (error) {
      const current = await read?.().catch(() => undefined);
      // Without an answer the vote may have arrived all the same. A change can't be told from the vote before it.
      const { status = 400 } = error as HttpErrorResponse;
      const mayCount = me_voted ? isUnanswered(error) : status === 0 || status >= 500;
      if (!mayCount || me_voted || !current?.me_voted) {
        await loading.close();
        if (mayCount && (me_voted || !current))
          await this.pageProvider.showAlert(t('modules.meeting.vote.unconfirmed'));
        else await this.pageProvider.showError(error);
        return undefined;
      }
      now = current;
    }
    await loading.close();
    const news = t(me_voted ? 'modules.meeting.vote.updated' : 'modules.meeting.vote.success');
    void this.pageProvider.showToast(news, { position: toast });
    const isChosen = (id: number) => vote.some(({ id_survey_item }) => isSameId(id_survey_item, id));
    const items = now.items?.map(item => ({ ...item, selected: isChosen(item.id_survey_item) }));
    return { ...now, items, me_voted: true };
  }
}

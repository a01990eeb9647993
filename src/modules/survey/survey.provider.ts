import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { t } from '@/app/texts';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Survey, SurveyVote } from './records';

export interface VoteOptions {
  /** Reads the poll anew: without an answer to the vote, only the platform knows whether it counts. */
  read?: () => Promise<Survey | undefined>;
  toast?: 'top' | 'bottom';
}

@Injectable({ providedIn: 'root' })
export class SurveyProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);

  /** Sends a vote: once, whatever happens. The poll is marked as voted, and the user told so, only when the vote counts. */
  async vote(survey: Survey, vote: SurveyVote, { read, toast }: VoteOptions = {}): Promise<boolean> {
    const { id_survey, me_voted } = survey;
    const loading = this.pageProvider.waiting();
    let problem: (() => unknown) | undefined;
    try {
      const path = `survey/${id_survey}/vote?id_portal=${this.session.current()?.portal?.id_portal}`;
      await firstValueFrom(this.api.post(path, vote, { timeout: 30_000 }), { defaultValue: null });
    } catch (error) {
      const current = isRefusal(error) ? survey : await read?.().catch(() => undefined);
      // An earlier vote can't be told from its change: the user is asked to try again.
      if (me_voted || (current && !current.me_voted)) problem = () => this.pageProvider.showError(error);
      else if (!current) problem = () => this.pageProvider.showAlert(t('modules.meeting.vote.unconfirmed'));
    }
    await loading.close();
    if (problem) {
      await problem();
      return false;
    }
    survey.me_voted = true;
    const news = t(me_voted ? 'modules.meeting.vote.updated' : 'modules.meeting.vote.success');
    await this.pageProvider.showToast(news, { position: toast });
    return true;
  }
}

const isRefusal = (error: unknown) => error instanceof HttpErrorResponse && error.status >= 400 && error.status < 500;

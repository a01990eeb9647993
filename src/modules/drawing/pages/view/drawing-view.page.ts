import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { UnitLabelPipe, formatDate, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import type { Drawing } from '@/modules/drawing/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** A prize draw: its result, or when it will take place. Residents join it here, and who manages it draws. */
@Component({
  selector: 'drawing-view-page',
  imports: [
    Header,
    IonButton,
    IonCard,
    IonCardContent,
    IonContent,
    IonIcon,
    Pending,
    Refresher,
    TextPipe,
    UnitLabelPipe,
  ],
  templateUrl: './drawing-view.page.html',
  styleUrl: './drawing-view.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DrawingViewPage {
  readonly drawing = input.required<Drawing>();

  /** How often the user has changed something: after that the given record is no longer true. */
  private readonly changes = signal(0);
  protected readonly latest = load(() => this.read(), this.changes);
  protected readonly shown = computed(() => this.latest.value() ?? (this.changes() ? undefined : this.drawing()));
  protected readonly state = computed(() => {
    const { draw_at, draw_by, draw_in, is_the_winner } = this.shown() ?? {};
    if (!draw_at)
      return {
        icon: 'star',
        when: draw_in
          ? `${t('modules.drawing.view.not_draw')} ${formatDate(draw_in, DATE)}`
          : t('modules.drawing.view.pending_draw'),
      };
    const by = draw_by ? [t('modules.drawing.view.draw_by'), draw_by] : [];
    return {
      icon: is_the_winner ? 'happy' : 'sad',
      message: t(`modules.drawing.view.${is_the_winner ? 'you_are_the_winner' : 'you_are_not_the_winner'}`),
      when: joinTexts([t('modules.drawing.view.draw_at'), formatDate(draw_at, DATE), ...by], ' '),
    };
  });

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected participate() {
    return this.change('participate', t('modules.drawing.view.participate.message-success'));
  }

  /** Somebody else may have drawn meanwhile: their result is not replaced unasked. */
  protected async draw() {
    const now = await this.pageProvider.waitFor(this.read());
    if (!now) return;
    void this.latest.refresh(() => now);
    const message = t('modules.drawing.view.draw.action-sheet.confirm-draw');
    if (now.draw_at && !(await this.pageProvider.confirm({ title: now.title, message }))) return;
    await this.change('draw', t('modules.drawing.view.draw.message-success'));
  }

  private async change(action: 'participate' | 'draw', success: string) {
    const answer = await this.pageProvider.waitFor(
      this.api.get(path`drawing/${this.drawing().uuid}/${action}`, { id_portal: this.session.idPortal() }),
    );
    if (answer === undefined) return;
    this.changes.update(count => count + 1);
    await this.pageProvider.showToast(success);
  }

  private read() {
    return this.api.get<Drawing>(path`drawing/${this.drawing().uuid}`, { id_portal: this.session.idPortal() });
  }
}

const DATE = 'DD/MM/YYYY HH:mm';

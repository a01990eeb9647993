import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { UnitLabelPipe, formatDate, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { DrawingProvider } from '@/modules/drawing/drawing.provider';
import type { Drawing } from '@/modules/drawing/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/**
 * A prize draw: its result, or when it will take place. Residents join it here, and who manages it draws. Hands back what it is
 * now.
 */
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
  readonly nav = inject<Nav<Drawing>>(Nav);

  /** How often the user has drawn: after that the given record is no longer true. */
  private readonly draws = signal(0);
  protected readonly latest = load(() => this.drawingProvider.get(this.drawing()), this.draws);
  protected readonly shown = computed(() => this.latest.value() ?? (this.draws() ? undefined : this.drawing()));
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
  private readonly drawingProvider = inject(DrawingProvider);

  protected async participate() {
    if (!(await this.send('participate'))) return;
    void this.latest.refresh(drawing => ({ ...(drawing ?? this.drawing()), is_participating: true }));
    await this.pageProvider.showToast(t('modules.drawing.view.participate.message-success'));
  }

  /** Somebody else may have drawn meanwhile: their result is not replaced unasked. */
  protected async draw() {
    const now = await this.pageProvider.waitFor(this.drawingProvider.get(this.drawing()));
    if (!now) return;
    void this.latest.refresh(() => now);
    const message = t('modules.drawing.view.draw.action-sheet.confirm-draw');
    const question = { title: now.title, message, danger: true };
    if (now.draw_at && !(await this.pageProvider.confirm(question))) return;
    if (!(await this.send('draw'))) return;
    this.draws.update(count => count + 1);
    await this.pageProvider.showToast(t('modules.drawing.view.draw.message-success'));
  }

  /** Gives whether the platform has said that it is done. It may be, too, when the answer got lost. */
  private async send(action: 'participate' | 'draw') {
    const request = this.api.get(path`drawing/${this.drawing().uuid}/${action}`, {
      id_portal: this.session.idPortal(),
    });
    const isDone = (await this.pageProvider.waitFor(request)) !== undefined;
    if (!isDone) void this.latest.refresh();
    return isDone;
  }
}

const DATE = 'DD/MM/YYYY HH:mm';

/*
 * Shows the draws in a searchable list and decides what a tap on a row leads to. A draw that may
 * not be edited or has taken place goes straight to its view, while the others offer a sheet of
 * actions first. Editing and cancelling both begin with getWaiting(), which reads the draw again,
 * and the outcome reaches the list through nav.reload().
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { formatDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import { DrawingProvider } from '@/modules/drawing/drawing.provider';
import type { Drawing } from '@/modules/drawing/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The portal's prize draws. Who manages them changes and cancels those that wait. */
@Component({
  selector: 'drawing-index-page',
  imports: [Fab, ListPage, TextPipe],
  template: `
    <q-list-page
      api="drawing"
      [title]="'common.pages.drawing' | t"
      [params]="{ name: search() }"
      [(search)]="search"
      [config]="config"
      (itemsAction)="open($event.row)"
    >
      <q-fab [label]="'modules.drawing.form.create' | t" (click)="create()" />
    </q-list-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DrawingIndexPage {
  protected readonly search = signal('');
  protected readonly config: ListConfig<Drawing> = {
    item: {
      title: 'title',
      subtitle: ({ participants_group }) =>
        participants_group?.label &&
        `${t('modules.drawing.form.fields.participants_group')}: ${participants_group.label}`,
      description: ({ draw_at }) => draw_at && `${t('modules.drawing.view.draw_at')}: ${formatDate(draw_at)}`,
      iconLeft: 'cube',
      iconLeftClass: ({ draw_at }) => (draw_at ? 'draw' : 'not-draw'),
      textWrap: true,
    },
  };

  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly drawingProvider = inject(DrawingProvider);

  protected async open(drawing: Drawing) {
    const view = async () => {
      const now = await this.nav.modal('drawing-view', { drawing }).closing;
      // The row is passed only together with a changed draw; if the view closes without one,
      // reload gets neither.
      await this.nav.reload(now && drawing, now);
    };
    if (!drawing.can_edit || drawing.draw_at) return view();
    await this.pageProvider.showActions(drawing.title, [
      { text: t('modules.drawing.index.action-sheet.buttons.open'), icon: 'open', run: view },
      { text: t('common.edit'), icon: 'create', run: () => this.edit(drawing) },
      {
        text: t('common.cancel'),
        icon: 'close-circle',
        role: 'destructive',
        run: () => this.cancel(drawing),
      },
    ]);
  }

  protected async create() {
    // The form hands back nothing for a new draw, so reload is called without a row, even when the
    // form was left unsaved.
    await this.nav.modal('drawing-form').closed;
    await this.nav.reload();
  }

  private async edit(drawing: Drawing) {
    const now = await this.getWaiting(drawing);
    if (!now) return;
    const saved = await this.nav.modal('drawing-form', { drawing: now }).closed;
    // If the form was left unsaved, the record just read still takes the place of the older row.
    await this.nav.reload(drawing, saved ?? now);
  }

  /** What the draw is now: the row may be older. None if it has taken place, which the user is told. */
  private async getWaiting(drawing: Drawing): Promise<Drawing | undefined> {
    // There are three outcomes: a record, null for a draw that is not there, and undefined when
    // waitFor gives no answer to go by.
    const now = await this.pageProvider.waitFor(this.drawingProvider.get(drawing));
    if (now && !now.draw_at) return now;
    // The platform may have said that there is no such draw any more.
    if (now === undefined) return void this.nav.reload();
    // Not awaited, so the alert does not wait for the list. A draw that has taken place goes along
    // as the row's new state; for a missing one there is none to pass.
    void this.nav.reload(drawing, now ?? undefined);
    await this.pageProvider.showAlert(t(now ? 'modules.drawing.index.drawn' : 'common.register_not_found'));
    return undefined;
  }

  private async cancel(drawing: Drawing) {
    // Checked before the question, so that the user is not asked to confirm cancelling a draw that
    // has already taken place.
    if (!(await this.getWaiting(drawing))) return;
    const { title, uuid } = drawing;
    const message = t('modules.drawing.index.action-sheet.buttons.cancel.message');
    if (!(await this.pageProvider.confirm({ title, message, danger: true }))) return;
    const request = path`drawing/${uuid}?id_portal=${this.session.idPortal()!}`;
    const accepted = await this.pageProvider.delete(request, () => {
      // No new record goes along with the row, because the draw has just been cancelled.
      void this.nav.reload(drawing);
      return this.pageProvider.showToast(t('modules.drawing.index.action-sheet.buttons.cancel.message-success'));
    });
    // The platform may have done it although its answer got lost.
    if (!accepted) await this.nav.reload();
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonIcon } from '@ionic/angular/ion-icon';
import { joinTexts } from '@/app/format';
import { Markup, t } from '@/app/texts';
import { TextDirective } from '@/components/text/text.directive';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';
import { MeetingProvider } from './meeting.provider';
import type { Meeting, MeetingAgenda } from './records';

/** An item of an assembly's agenda, with its attachments. It opens at a tap. Further buttons go inside the element. */
@Component({
  selector: 'q-agenda-item',
  imports: [IonButton, IonCard, IonIcon, TextDirective],
  template: `
    <ion-card>
      <button type="button" class="head" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
        <span class="subject">{{ title() }}</span>
        <ion-icon [name]="isOpen() ? 'chevron-up' : 'chevron-down'" aria-hidden="true" />
        <ng-content select="[badge]" />
      </button>
      @if (isOpen()) {
        @if (item().description) {
          <p [qText]="item().description" links></p>
        }
        <div class="actions">
          <ion-button fill="clear" size="small" [disabled]="hasNone()" (click)="openFiles()">
            <ion-icon slot="start" name="attach" aria-hidden="true" />
            {{ label() }}
          </ion-button>
          <ng-content />
        </div>
      }
    </ion-card>
  `,
  styleUrl: './agenda-item.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgendaItem {
  readonly item = input.required<MeetingAgenda>();
  readonly meeting = input.required<Meeting>();

  protected readonly isOpen = signal(false);
  protected readonly title = computed(() => titleOf(this.item()));
  protected readonly files = computed(() => this.item().files ?? []);
  protected readonly hasNone = computed(() => !this.files().length && !this.item().release_attachments_manually);
  protected readonly label = computed(() => {
    const count = this.files().length;
    if (this.hasNone()) return t('common.attachments_zero').toLowerCase();
    const word = t(count === 1 ? 'common.attachment' : 'common.attachments').toLowerCase();
    return count ? `${count}\u00a0${word}` : word;
  });

  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly meetingProvider = inject(MeetingProvider);

  protected async openFiles(): Promise<void> {
    const { can_view_attachments, release_attachments_manually, released_attachments } = this.item();
    if (!can_view_attachments) {
      const reasons = new Markup('modules.meeting.view.not_available_attachments', this.meetingProvider.words());
      return this.pageProvider.showAlert(reasons, '', t('common.ok'));
    }
    if (this.meeting().status === 'open' && release_attachments_manually && !released_attachments) {
      const isReleased = () => !!this.item().released_attachments;
      return this.pageProvider.showAlert(t('modules.meeting.view.attachments_locked'), '', t('common.ok'), isReleased);
    }
    if (!this.files().length) return;
    const actions = this.files().map(({ file: { id_file, original_name: text } }) => ({
      text,
      run: () => this.filesProvider.openFile(this.meetingProvider.itemPath(this.item(), path`file/${id_file}`)),
    }));
    await this.pageProvider.showActions(t('modules.meeting.view.download_attachs'), [
      ...actions,
      { text: t('common.cancel'), role: 'cancel' },
    ]);
  }
}

export const titleOf = ({ order, subject }: MeetingAgenda) => joinTexts([order || '', subject], '. ');

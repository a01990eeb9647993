import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { type Loaded, load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Portal } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { ItemButton } from '@/components/item-button/item-button.component';
import { MessageProvider } from '@/modules/message/message.provider';
import type { MessageRecipients } from '@/modules/message/recipients';
import type { PortalAdministration } from '@/providers/about.provider';
import { type Action, PageProvider } from '@/providers/page.provider';

/** To whom a new message goes. What the user may choose from depends on what the portal allows. */
@Component({
  selector: 'message-recipients-field',
  imports: [ItemButton, TextPipe],
  template: `
    <q-item-button [label]="'modules.message.form.fields.to' | t" [text]="to().names()" (click)="choose()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecipientsField {
  readonly to = input.required<MessageRecipients>();
  readonly portal = input.required<Portal>();
  readonly administration = input.required<Loaded<PortalAdministration>>();
  /** Whether the user has said what the message is about, which comes first. */
  readonly ready = input.required<boolean>();

  private readonly messageProvider = inject(MessageProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly rules = load(() => this.messageProvider.getCanSendTo(this.portal().id_portal));

  protected async choose(): Promise<void> {
    const texts = 'modules.message.form';
    if (!this.ready()) {
      return this.pageProvider.showAlert(t(`${texts}.fields.type`), t(`${texts}.fields.attention`), t('common.ok'));
    }
    const can_send_to = await this.rules.need();
    if (!can_send_to) return;

    const to = this.to();
    const { all_users, users, groups, portal_groups } = to.record();
    const choosesResidents = can_send_to.all_users && !all_users;
    const isAnybodyChosen = [users, groups, portal_groups].some(({ length }) => length);
    const action = (
      name: 'administration' | 'choise_users_unit' | 'all_users_unit' | 'see_selection' | 'clear_selection',
      run: () => unknown,
    ): Action => ({ text: t(`${texts}.to_options.${name}`), run });
    await this.pageProvider.showActions(t(`${texts}.to_options.title`), [
      action('administration', async () => {
        const allAdministration = await this.administration().need();
        if (allAdministration) this.nav.modal('message-administration', { to, allAdministration, can_send_to });
      }),
      choosesResidents &&
        action('choise_users_unit', () => this.nav.modal('message-residents', { to, portal: this.portal() })),
      choosesResidents && action('all_users_unit', () => to.setAll(true)),
      isAnybodyChosen && action('see_selection', () => this.nav.modal('message-view-selection', { to })),
      all_users && action('clear_selection', () => to.setAll(false)),
    ]);
  }
}

/*
 * Offers a menu for pairing people in two directions, towards the SIAM and from it, with a third
 * entry for access keys where the portal shows its access control. The entries are computed from
 * the install input and the session's portal. Both pairing entries are built by one method and
 * differ in text, look and the is_vendor flag that they hand to the next page.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Install, MenuEntry } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { SessionProvider } from '@/providers/session.provider';

/** What a manager does with the people of a SIAM: pairs them in either direction. */
@Component({
  selector: 'access-control-integration-compatibilization',
  imports: [Header, IonContent, TextPipe, WallIcons],
  template: `
    <q-header [title]="'modules.access-control-integration.compatibilization.title' | t" />
    <ion-content><q-wall-icons [items]="entries()" /></ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationPage {
  readonly install = input<Install>();

  /**
   * Reads session, a field set further down; that works because a computed runs on its first read,
   * when construction is over.
   */
  protected readonly entries = computed((): MenuEntry[] => [
    this.pairing(t('modules.access-control-integration.compatibilization.to_siam'), 'cloud-upload', 'darkmagenta'),
    this.pairing(
      t('modules.access-control-integration.compatibilization.from_siam'),
      'cloud-download',
      '#b01255',
      true,
    ),
    ...(this.session.portal()?.modules?.['access_control']?.show
      ? [{ title: t('modules.access-key.title'), icon: 'key', color: '#228b22', page: 'access-key-user-index' }]
      : []),
  ]);

  private readonly session = inject(SessionProvider);

  /** Where the system is not known, as after a reload, it is to be chosen first. */
  private pairing(direction: string, icon: string, color: string, is_vendor = false): MenuEntry {
    // Undefined when no install was passed in. The entry then leads to the index page, and
    // is_vendor still carries the direction along.
    const install = this.install();
    return {
      title: `${t('modules.access-control-integration.compatibilization_user.title')} ${direction}`,
      icon,
      color,
      page: install ? 'access-control-integration-user-unit' : 'access-control-integration-index',
      params: { install, is_vendor },
    };
  }
}

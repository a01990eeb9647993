import { Injectable, effect, inject } from '@angular/core';
import type { Shortcut } from '@capawesome/capacitor-app-shortcuts';
import { platform } from '@/app/device';
import { Navigation } from '@/app/navigation';
import type { Portal } from '@/app/records';
import { t } from '@/app/texts';
import { SessionProvider } from '@/providers/session.provider';
import { AT_ONCE } from './door.provider';
import { type AccessControlDevice, doorName, shownDoors } from './records';

const KEY = 'door_quick_actions';

interface Offered {
  id_portal: number;
  doors: AccessControlDevice[];
}

/** Doors to open from the app's icon, when it is held down on an iPhone. They belong to one portal and go with it. */
@Injectable({ providedIn: 'root' })
export class QuickActions {
  private readonly session = inject(SessionProvider);
  private readonly navigation = inject(Navigation);
  /** The portal of the doors on the icon. */
  private id_portal?: number;
  private readonly restored = this.session.getValue<Offered>(KEY).then(offered => {
    this.id_portal ??= offered?.id_portal;
  });

  private last = Promise.resolve();

  constructor() {
    effect(() => void this.keepTo(this.session.idPortal()));
  }

  /** Opens the door that the user picks, also the one that has started the app. */
  async start(): Promise<void> {
    const { AppShortcuts } = await import('@capawesome/capacitor-app-shortcuts');
    await AppShortcuts.addListener('click', ({ shortcutId }) => void this.open(shortcutId));
  }

  offer({ id_portal, name }: Portal, devices: AccessControlDevice[]): void {
    const doors = shownDoors(devices);
    const actions = doors.map(door => ({
      id: idOf(door),
      title: `${t('common.open')} ${doorName(door)}`,
      description: name,
      iosIcon: 'house',
    }));
    this.show(actions, { id_portal, doors });
  }

  private async open(id: string) {
    const offered = await this.session.getValue<Offered>(KEY);
    const device = offered?.doors.find(door => idOf(door) === id);
    if (!device || offered!.id_portal !== (await this.session.getPortal())?.id_portal) return;
    await this.navigation.push('access-key-user-selection', { device, auto_run: AT_ONCE });
  }

  private async keepTo(id_portal?: number) {
    await this.restored;
    if (!id_portal || this.id_portal !== id_portal) this.show([]);
  }

  /** One after the other: the last one counts. */
  private show(shortcuts: Shortcut[], offered?: Offered) {
    if (platform !== 'ios') return;
    this.id_portal = offered?.id_portal;
    this.last = this.last
      .then(() => this.session.setValue(KEY, offered))
      .then(() => import('@capawesome/capacitor-app-shortcuts'))
      .then(({ AppShortcuts }) => AppShortcuts.set({ shortcuts }))
      .catch(console.warn);
  }
}

/** Two access servers may give their doors the same number. */
const idOf = ({ unique_id, id_device }: AccessControlDevice) => `key-${unique_id ?? id_device}`;

import { Injectable, inject } from '@angular/core';
import { type Observable, defer, firstValueFrom, map, switchMap } from 'rxjs';
import { UserError, t } from '@/app/texts';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { readGuestToken } from './guest-token';
import type { AccessControlDevice, DeviceOpenReply, DynamicQrCode } from './records';

/** Has the page of a door open it at once. Only the app itself can ask for that: no link and no notification has it. */
export const AT_ONCE = Symbol('at once');

/** How long the user waits at a door, in milliseconds. With a bad connection an answer may never come. */
const timeout = 30_000;

/** Opens doors, for residents, or for guests by the link of their invitation, and tells the user when one stays shut. */
@Injectable({ providedIn: 'root' })
export class DoorProvider {
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  /** Gives whether the door is open now, and its record with the state that the platform reports. */
  async open(door: AccessControlDevice, link?: string): Promise<{ isOpen: boolean; door: AccessControlDevice }> {
    let state = door.state;
    const reply = await this.attempt(
      async () => {
        const reply = await this.send(door, link);
        state = reply?.state || state;
        return reply;
      },
      link ? hasOpenedForGuest : isUnlocked,
    );
    return { isOpen: !!reply, door: { ...door, state: reply ? 'open' : state } };
  }

  /**
   * Opens the door to which a scanned code belongs, and says so. Guests look it up by the link of their key for such
   * codes. Gives the platform's answer once the door is open.
   */
  async openScanned(code: string, link?: string, keyLink = link): Promise<DeviceOpenReply | undefined> {
    const reply = await this.attempt(
      async () => {
        const address = keyLink
          ? path`access-control/guest/${keyLink}/qr-code/device`
          : path`access-control/access-key/${await this.getPortalId()}/qr-code/device`;
        const door = await answerOf(
          this.api.get<AccessControlDevice | null>(address, { token: code }, { guest: !!link, timeout }),
        );
        return door && this.send(door, link);
      },
      link ? hasOpenedForGuest : hasOpened,
    );
    if (!reply) return undefined;
    const { name_device: name } = reply;
    const title = name
      ? t('modules.access-key.qr-code.door_open', { name })
      : t('modules.access-key.access-key-selection.unlocked_device');
    await this.pageProvider.showAlert(title, t('modules.access-key.qr-code.success'));
    return reply;
  }

  /** A code for the readers and the time at which it ends. Guests have it by the `uuid` of their invitation. */
  getDynamicQrCode(uuid?: string): Observable<DynamicQrCode & { end: number }> {
    const address = async () =>
      uuid
        ? path`access-control/authorized-visitor/guest/${uuid}/qr-code`
        : path`access-control/user/qr-code?id_portal=${await this.getPortalId()}`;
    return defer(address).pipe(
      switchMap(address => this.api.post<DynamicQrCode | null>(address, undefined, { guest: !!uuid, timeout })),
      map(code => {
        if (!code?.key || !(code.refresh_seconds > 0)) throw new UserError(t('common.send_error_message'));
        return { ...code, end: Date.now() + code.refresh_seconds * 1000 };
      }),
    );
  }

  private async send(device: AccessControlDevice, link?: string) {
    if (link) {
      const address = path`access-control/guest/${link}/open/${device.id_device}`;
      const body = { ...device, token: readGuestToken(link) };
      return answerOf(this.api.post<DeviceOpenReply | null>(address, body, { guest: true, timeout }));
    }
    const body = { device, id_portal: await this.getPortalId() };
    return answerOf(this.api.post<DeviceOpenReply | null>('access-control/user/device/open', body, { timeout }));
  }

  private async getPortalId() {
    const portal = await this.session.getPortal();
    if (!portal) throw new UserError(t('modules.access-key.messages.error.portal_not_found'));
    return portal.id_portal;
  }

  private async attempt(open: () => Promise<DeviceOpenReply | null>, hasOpened: (reply: DeviceOpenReply) => boolean) {
    const loading = this.pageProvider.loading(t('modules.access-key.messages.unlocking'));
    try {
      const reply = await open();
      await loading.close();
      if (reply && hasOpened(reply)) return reply;
      const refused = !!reply && says(reply, 'unauthorized_entry');
      await this.pageProvider.showAlert(
        t(`modules.access-key.messages.error.${refused ? 'unauthorized_entry' : 'error_opening_device'}`),
      );
    } catch (error) {
      await loading.close();
      await this.pageProvider.showError(error);
    }
    return undefined;
  }
}

const says = ({ event }: DeviceOpenReply, word: string) => event?.toLowerCase() === word;

/** At the slider and beside a camera only the plain word counts. */
const isUnlocked = (reply: DeviceOpenReply) => says(reply, 'unlocked');

/** A door whose code was scanned has opened unless the answer is a refusal. */
const hasOpened = (reply: DeviceOpenReply) => !says(reply, 'unauthorized_entry') && !says(reply, 'locked');

/** The same for guests, whose doors may be locked again by then: only one that is also closed has not opened. */
const hasOpenedForGuest = (reply: DeviceOpenReply) =>
  hasOpened(reply) || (says(reply, 'locked') && reply.state?.toLowerCase() !== 'closed');

/** An answer that says nothing is none. */
async function answerOf<T extends object>(request: Observable<T | null>) {
  const answer = await firstValueFrom(request, { defaultValue: null });
  return Object.keys(answer ?? {}).length ? answer : null;
}

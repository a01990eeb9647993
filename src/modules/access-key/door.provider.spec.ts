import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { DoorProvider } from './door.provider';
import type { DeviceOpenReply } from './records';

const door = { id_device: 12, name_device: 'Portão' };

it.each<[DeviceOpenReply | null, 'slider' | 'scan' | 'guest', boolean]>([
  [{ event: 'Unlocked' }, 'slider', true],
  [{ event: 'granted', state: 'open' }, 'slider', false],
  [{ event: 'granted' }, 'scan', true],
  [{ state: 'closed' }, 'scan', true],
  [{ event: 'LOCKED', state: 'open' }, 'scan', false],
  [{ event: 'unauthorized_entry', state: 'open' }, 'scan', false],
  [null, 'scan', false],
  [{}, 'scan', false],
  [{ event: 'granted' }, 'guest', true],
  [{ event: 'locked', state: 'open' }, 'guest', true],
  [{ event: 'Locked', state: 'CLOSED' }, 'guest', false],
  [{ event: 'UNAUTHORIZED_ENTRY', state: 'open' }, 'guest', false],
  [null, 'guest', false],
  [{}, 'guest', false],
])('the answer %j at the %s: open is %s', async (reply, way, isOpen) => {
  const showAlert = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiProvider, useValue: { get: () => of(door), post: () => of(reply) } },
      { provide: PageProvider, useValue: { loading: () => ({ close: vi.fn() }), showAlert } },
      { provide: SessionProvider, useValue: { getPortal: () => Promise.resolve({ id_portal: 1 }) } },
    ],
  });
  const doors = TestBed.inject(DoorProvider);
  const link = way === 'guest' ? 'convite' : undefined;
  if (way !== 'scan') expect((await doors.open(door, link)).isOpen).toBe(isOpen);
  if (way !== 'slider') expect(!!(await doors.openScanned('codigo', link))).toBe(isOpen);
});

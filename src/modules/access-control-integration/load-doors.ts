import { Injectable, inject } from '@angular/core';
import { type Observable, defer, forkJoin, map, of, switchMap } from 'rxjs';
import { onReturn } from '@/app/awake';
import { load } from '@/app/load';
import type { Install } from '@/app/records';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import type { AccessControlDevice } from '@/modules/access-key/records';
import { ApplicationProvider } from '@/providers/application.provider';

/** The changes that are on their way to the platform, also those of pages that the user has left. */
@Injectable({ providedIn: 'root' })
export class DoorChanges {
  private readonly sent = new Set<Promise<unknown>>();

  add(change: Promise<unknown>): void {
    this.sent.add(change);
    void change.finally(() => this.sent.delete(change));
  }

  /** Settles when the platform knows of them all. */
  settled(): Promise<unknown> {
    return Promise.all(this.sent);
  }
}

/** The portal's doors as they are now, with the access-control system that a page sets them for, and what else it shows. */
export function loadDoors<T extends object>(more: (install: Install, id_portal: number) => Observable<T>) {
  const applications = inject(ApplicationProvider);
  const accessKeyProvider = inject(AccessKeyProvider);
  const changes = inject(DoorChanges);
  // A door stays where it came first: a field that moved would lose the focus, and another would come under the finger.
  let places: string[] = [];
  const keepPlaces = (doors: AccessControlDevice[]) => {
    places = [...new Set([...places, ...doors.map(doorKey)])];
    return doors.toSorted((a, b) => places.indexOf(doorKey(a)) - places.indexOf(doorKey(b)));
  };
  const settings = load(() =>
    defer(() => changes.settled()).pipe(
      switchMap(() => applications.findInstalled('access_control')),
      switchMap(({ install }) => {
        const id_portal = Number(install.id_portal);
        const doors = accessKeyProvider
          .getDevices(id_portal, { fresh: true })
          .pipe(map(({ value }) => keepPlaces(value ?? [])));
        return forkJoin([of(install), doors, more(install, id_portal)]);
      }),
      map(([install, doors, others]) => ({ install, doors, ...others })),
    ),
  );
  onReturn(() => settings.refresh());
  return settings;
}

/** The ids that there are, as one text. */
export const joinIds = (...ids: (number | string | null | undefined)[]) =>
  ids.filter(id => id !== undefined && id !== null && id !== '').join('_');

/** Tells a door from the others of its portal. */
export const doorKey = ({ id_server, id_device }: AccessControlDevice) => joinIds(id_server, id_device);

import { ChangeDetectionStrategy, Component, DestroyRef, inject, model } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Subscription } from 'rxjs';
import { formatDate, joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import { SessionProvider } from '@/providers/session.provider';
import { Belongings, type Kind } from './belongings.component';
import type { FullUser, Pet, UserDevice, Vehicle } from './records';
import { UserProvider } from './user.provider';

const vehicleIcons: Record<string, string> = { Motorcycle: 'bicycle', Bicycle: 'bicycle', Other: 'help' };
const deviceTitle = ({ app, manufacturer, model }: UserDevice) =>
  joinTexts([app, joinTexts([manufacturer, model && `(${model})`], ' ')]);

/** The signed-in user's vehicles, pets and phones: `<other-form [user]="user" (userChange)="user.set($event)" />`. */
@Component({
  selector: 'other-form',
  imports: [Belongings],
  template: `
    <user-belongings
      [kind]="vehicle"
      [records]="user().vehicles"
      [ignored]="user().vehicles_ignore"
      (recordsChange)="change({ vehicles: $event })"
      (ignoredChange)="change({ vehicles_ignore: $event })"
      (unsure)="look()"
    />
    <user-belongings
      [kind]="pet"
      [records]="user().pets"
      [ignored]="user().pets_ignore"
      (recordsChange)="change({ pets: $event })"
      (ignoredChange)="change({ pets_ignore: $event })"
      (unsure)="look()"
    />
    <user-belongings
      [kind]="device"
      [records]="user().devices"
      (recordsChange)="change({ devices: $event })"
      (unsure)="look()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OtherForm {
  readonly user = model.required<FullUser>();

  private readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);
  private readonly userProvider = inject(UserProvider);
  private readonly destroyed = inject(DestroyRef);
  private looking?: Subscription;

  protected readonly vehicle: Kind<Vehicle> = {
    name: 'vehicle',
    icon: 'car',
    id: 'id_vehicle',
    title: ({ model, brand }) => model || brand?.brand || '',
    row: {
      title: ({ brand, model }) => joinTexts([brand?.brand, model], ' '),
      subtitle: 'license_plate',
      iconLeft: ({ type }) => vehicleIcons[type?.code ?? ''] ?? 'car',
    },
    openForm: vehicle => this.nav.modal('vehicle-form', { vehicle }),
    ignore: (ignored, id_portal) => this.userProvider.ignoreVehicles(ignored, id_portal),
  };

  protected readonly pet: Kind<Pet> = {
    name: 'pet',
    icon: 'paw',
    id: 'id_pet',
    title: ({ name }) => name,
    row: {
      title: 'name',
      subtitle: 'characteristics',
      description: ({ type }) => type?.type,
      avatar: 'photo',
      iconLeft: ({ photo }) => (photo ? '' : 'paw'),
    },
    openForm: pet => this.nav.modal('pet-form', { pet }),
    ignore: (ignored, id_portal) => this.userProvider.ignorePets(ignored, id_portal),
  };

  protected readonly device: Kind<UserDevice> = {
    name: 'device',
    icon: 'phone-portrait',
    id: 'id_device',
    title: deviceTitle,
    row: {
      title: deviceTitle,
      subtitle: ({ platform, version }) => joinTexts([platform, version], ' '),
      description: ({ created }) =>
        created && `${t('modules.user.other-form.device.install_at')} ${formatDate(created)}`,
    },
  };

  protected change(news: Partial<FullUser>) {
    // An answer that is on its way does not know of it.
    this.looking?.unsubscribe();
    this.user.update(user => ({ ...user, ...news }));
  }

  /** Asks quietly what there is now. */
  protected look() {
    this.looking?.unsubscribe();
    this.looking = this.userProvider
      .infoUserFullData(this.user().id_user, this.session.idPortal())
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: ({ vehicles, pets, devices }) => this.change({ vehicles, pets, devices }),
        error: console.warn,
      });
  }
}

import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import { type Field, Fields, type Option } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { Vehicle } from '@/modules/user/records';
import { path } from '@/providers/api.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { PageProvider } from '@/providers/page.provider';

interface VehicleConfig {
  vehicle: { types: Option[]; brands: { id_vehicle_brand: number; brand: string }[] | null; colors: Option[] | null };
}

/** Adds a vehicle of the user's, or changes the one that it is opened with. Hands back the saved record. */
@Component({
  selector: 'vehicle-form-page',
  imports: [Fields, Header, IonContent, Pending, ReactiveFormsModule, SendButton],
  template: `
    <q-header [title]="title()" />
    <ion-content class="ion-padding">
      @if (fields.value(); as fields) {
        <form [formGroup]="form" (ngSubmit)="save()">
          <q-fields [fields]="fields" />
          @if (form.value.type) {
            <q-send-button [disabled]="form.invalid" />
          }
        </form>
      } @else {
        <q-pending [of]="fields" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class VehicleFormPage implements OnInit {
  readonly vehicle = input<Vehicle | null>();
  readonly nav = inject<Nav<Vehicle>>(Nav);

  protected readonly title = computed(() => {
    const { brand, model, license_plate } = this.vehicle() ?? {};
    if (!model) return t('modules.user.other-form.vehicle.add');
    return joinTexts([joinTexts([brand?.brand, model], ' '), license_plate], ' / ');
  });

  protected readonly form = inject(NonNullableFormBuilder).group({
    id_vehicle: '' as number | '',
    type: ['', Validators.required],
    id_vehicle_brand: '' as number | '',
    color: '',
    model: ['', Validators.required],
    license_plate: '',
    additional_information: '',
    armored: '' as boolean | '',
  });

  protected readonly fields = load(() =>
    this.config
      .load<VehicleConfig>({ vehicle: ['types', 'brands', 'colors'] })
      .pipe(map(({ value }) => this.getFields(value))),
  );

  private readonly config = inject(ConfigLoader);
  private readonly pageProvider = inject(PageProvider);

  ngOnInit(): void {
    const vehicle = this.vehicle();
    if (!vehicle) return;
    const { type, brand, color } = vehicle;
    this.form.patchValue({
      ...vehicle,
      type: type?.code ?? '',
      id_vehicle_brand: brand?.id_vehicle_brand ?? '',
      color: color?.code ?? '',
    });
  }

  protected save(): Promise<boolean> {
    const id = this.vehicle()?.id_vehicle;
    const text = t(`modules.user.other-form.vehicle.${id ? 'updated' : 'added'}`);
    const done = (vehicle: Vehicle) => this.pageProvider.modalSuccess(this.nav, text, vehicle);
    return id
      ? this.pageProvider.update(path`me/vehicle/${id}`, this.form, done)
      : this.pageProvider.create('me/vehicle', this.form, done);
  }

  private getFields({ vehicle: { types, brands, colors } }: VehicleConfig): Field<typeof this.form.value>[] {
    const chosen = ({ type }: { type?: string }) => type;
    const motorised = ({ type }: { type?: string }) => type && type !== 'Bicycle';
    const makes = (brands ?? []).map(({ id_vehicle_brand: code, brand: label }) => ({ code, label }));
    return [
      { name: 'type', label: t('modules.user.other-form.vehicle.type'), options: types },
      {
        name: 'id_vehicle_brand',
        label: t('modules.user.other-form.vehicle.vehicle_brand'),
        options: makes,
        shown: motorised,
      },
      { name: 'color', label: t('modules.user.other-form.vehicle.color'), options: colors, shown: chosen },
      { name: 'model', label: t('modules.user.other-form.vehicle.model'), shown: chosen },
      {
        name: 'license_plate',
        label: t('modules.user.other-form.vehicle.license_plate'),
        autocapitalize: 'characters',
        shown: motorised,
      },
      { name: 'armored', label: t('modules.user.other-form.vehicle.armored'), type: 'toggle', shown: motorised },
      {
        name: 'additional_information',
        label: t('modules.user.other-form.vehicle.additional_information'),
        type: 'textarea',
        shown: chosen,
      },
    ];
  }
}

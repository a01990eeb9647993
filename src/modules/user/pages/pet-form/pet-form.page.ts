import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import { type Field, Fields, type Option } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemFile } from '@/components/item-file/item-file.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { Pet } from '@/modules/user/records';
import { path } from '@/providers/api.provider';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { type FileItem, PageProvider } from '@/providers/page.provider';

interface PetConfig {
  pet: { types: { id_pet_type: number; type: string }[]; genders: Option[] | null; sizes: Option[] | null };
}

/** Adds a pet of the user's, or changes the one that it is opened with. Hands back the saved record. */
@Component({
  selector: 'pet-form-page',
  imports: [Fields, Header, IonContent, ItemFile, Pending, ReactiveFormsModule, SendButton],
  template: `
    <q-header [title]="title()" />
    <ion-content class="ion-padding">
      @if (fields.value(); as fields) {
        <form [formGroup]="form" (ngSubmit)="save()">
          <q-fields [fields]="fields" />
          @if (form.value.id_pet_type) {
            <q-item-file name="file" [allowedFileType]="['image']" />
            <q-send-button />
          }
        </form>
      } @else {
        <q-pending [of]="fields" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PetFormPage implements OnInit {
  readonly pet = input<Pet | null>();
  readonly nav = inject<Nav<Pet>>(Nav);

  protected readonly title = computed(() => this.pet()?.name || t('modules.user.other-form.pet.add'));

  protected readonly form = inject(NonNullableFormBuilder).group({
    id_pet: '' as number | '',
    id_pet_type: '' as number | '',
    name: ['', Validators.required],
    gender: '',
    size: '',
    characteristics: '',
    file: '' as FileItem | '' | null,
  });

  protected readonly fields = load(() =>
    this.config.load<PetConfig>({ pet: ['types', 'genders', 'sizes'] }).pipe(map(({ value }) => this.getFields(value))),
  );

  private readonly config = inject(ConfigLoader);
  private readonly pageProvider = inject(PageProvider);
  private readonly appReview = inject(AppReviewProvider);

  ngOnInit(): void {
    const pet = this.pet();
    if (!pet) return;
    this.form.patchValue({
      ...pet,
      id_pet_type: pet.type?.id_pet_type ?? '',
      gender: pet.gender?.code ?? '',
      size: pet.size?.code ?? '',
    });
  }

  protected save(): Promise<boolean> {
    const id = this.pet()?.id_pet;
    const done = async (pet: Pet) => {
      const text = t(`modules.user.other-form.pet.${id ? 'updated' : 'added'}`);
      await this.pageProvider.modalSuccess(this.nav, text, pet);
      if (id) return;
      this.appReview.addPoint(100);
      this.appReview.display();
    };
    return id
      ? this.pageProvider.update(path`me/pet/${id}`, this.form, done)
      : this.pageProvider.create('me/pet', this.form, done);
  }

  private getFields({ pet: { types, genders, sizes } }: PetConfig): Field<typeof this.form.value>[] {
    const chosen = ({ id_pet_type }: typeof this.form.value) => id_pet_type;
    const animals = types.map(({ id_pet_type: code, type: label }) => ({ code, label }));
    return [
      { name: 'id_pet_type', label: t('modules.user.other-form.pet.type'), options: animals },
      { name: 'gender', label: t('modules.user.other-form.pet.gender.title'), options: genders, shown: chosen },
      { name: 'size', label: t('modules.user.other-form.pet.size'), options: sizes, shown: chosen },
      { name: 'name', label: t('modules.user.other-form.pet.name'), shown: chosen },
      {
        name: 'characteristics',
        label: t('modules.user.other-form.pet.characteristics'),
        type: 'textarea',
        shown: chosen,
      },
    ];
  }
}

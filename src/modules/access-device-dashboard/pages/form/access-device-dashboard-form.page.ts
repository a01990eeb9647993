import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { PageProvider } from '@/providers/page.provider';

/** Shows how suppliers will order tags. The platform takes no such orders yet, and the people are examples. */
@Component({
  selector: 'access-device-dashboard-form-page',
  imports: [Fields, Header, IonContent, IonRadio, IonRadioGroup, ItemGroup, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="'modules.tag.form.title' | t" />
    <ion-content class="ion-padding">
      <form [formGroup]="tagRequest" (ngSubmit)="add()">
        <q-item-group name="tipo_usuario">
          <ion-radio-group formControlName="tipo_usuario" [attr.aria-label]="'modules.tag.form.title' | t">
            <ion-radio value="morador">{{ 'modules.tag.form.tag_request.to_resident' | t }}</ion-radio>
            <ion-radio value="pessoa_autorizada">{{ 'modules.tag.form.tag_request.to_auth_person' | t }}</ion-radio>
          </ion-radio-group>
        </q-item-group>
        <q-fields [fields]="fields()" />
        <q-send-button [labelOriginal]="'common.add' | t" />
      </form>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessDeviceDashboardFormPage {
  protected readonly tagRequest = inject(NonNullableFormBuilder).group({
    tipo_usuario: '',
    user: '',
    type: '',
    quantity: '',
  });
  private readonly holder = toSignal(this.tagRequest.controls.tipo_usuario.valueChanges);
  protected readonly fields = computed((): Field<typeof this.tagRequest.value>[] => {
    const isResident = this.holder() === 'morador';
    const people = isResident
      ? ['Marina Prado', 'Otávio Lins', 'Teresa Campos']
      : ['Bruno Sales', 'Célia Nunes', 'Davi Rocha', 'Elisa Porto'];
    return [
      {
        name: 'user',
        label: t(`modules.tag.form.tag_request.user.${isResident ? 'resident' : 'aut_person'}`),
        options: people.map(name => ({ code: name, label: name })),
        shown: ({ tipo_usuario }) => tipo_usuario,
      },
      {
        name: 'type',
        label: t('modules.tag.form.tag_request.type'),
        options: [
          { code: 'Tag Chave', label: t('modules.access-device-dashboard.form.type.key_tag') },
          { code: 'Tag Pulseira', label: t('modules.access-device-dashboard.form.type.bracelet_tag') },
        ],
      },
      { name: 'quantity', label: t('modules.tag.form.tag_request.quantity'), mask: '000' },
    ];
  });

  private readonly pageProvider = inject(PageProvider);

  protected add() {
    return this.pageProvider.showAlert(t('modules.tag.form.unavailable'), t('common.warning'));
  }
}

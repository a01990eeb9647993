import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { TextPipe } from '@/app/texts';
import { Fields } from '@/components/fields/fields.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { Welcome } from '@/modules/access-key/invitation.provider';
import type { Document } from '@/modules/gatekeeper/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';

/** The documents that guests have to name before they see their keys. */
@Component({
  selector: 'q-visitor-documents',
  imports: [Fields, IonCard, IonCardContent, IonCardHeader, IonCardTitle, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <ion-card>
      <ion-card-header>
        <ion-card-title>{{ 'modules.access-key.guest.index.visitor_form_title' | t }}</ion-card-title>
      </ion-card-header>
      <ion-card-content>
        <p>{{ 'modules.access-key.guest.index.visitor_form_subtitle' | t }}</p>
        <form [formGroup]="form" (ngSubmit)="send()">
          <q-fields [fields]="rows()" />
          <small>{{ 'modules.access-key.guest.index.hint_required_field' | t }}</small>
          <q-send-button />
        </form>
      </ion-card-content>
    </ion-card>
  `,
  styles: `
    p {
      margin: 0 0 16px;
      line-height: 1.45;
    }
    small {
      display: block;
      margin: 4px 0 16px;
      color: var(--ink-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VisitorDocuments {
  readonly link = input.required<string>();
  readonly welcome = input.required<Welcome>();
  readonly sent = output();

  protected readonly form = inject(NonNullableFormBuilder).group({ visitor_rg: '', visitor_cpf: '', visitor_cnh: '' });
  protected readonly rows = computed(() =>
    this.welcome().fields.map(({ label, name }) => ({
      name,
      label: `${label} *`,
      mask: label.toLowerCase() as Document,
    })),
  );
  private readonly pageProvider = inject(PageProvider);

  constructor() {
    effect(() => {
      const { fields, invitation } = this.welcome();
      for (const { label, name } of fields) {
        const control = this.form.controls[name];
        const stored = invitation.documents?.[label.toLowerCase() as Document];
        control.addValidators(Validators.required);
        if (stored && control.pristine) control.setValue(stored);
        control.updateValueAndValidity();
      }
    });
  }

  protected send() {
    const { id_visit_prevision } = this.welcome().invitation;
    const address = path`access-control/authorized-visitor/guest/gatekeeper/${id_visit_prevision}/token/${this.link()}/update-visitor-documents`;
    return this.pageProvider.create(address, this.form, () => this.sent.emit(), { guest: true });
  }
}

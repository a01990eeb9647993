import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { last } from 'rxjs';
import { isSet } from '@/app/flag';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { GatekeeperProvider } from '@/modules/gatekeeper/gatekeeper.provider';
import type { VisitPrevision } from '@/modules/gatekeeper/records';
import { UnitField, onlyUnit } from '@/modules/gatekeeper/unit-field.component';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Tells the gate that somebody may leave, and sends a visitor the password for it. Hands back the authorisation. */
@Component({
  selector: 'gatekeeper-form-out-page',
  imports: [
    Header,
    IonContent,
    IonInput,
    IonRadio,
    IonRadioGroup,
    ItemGroup,
    Pending,
    ReactiveFormsModule,
    SendButton,
    TextPipe,
    UnitField,
  ],
  template: `
    <q-header [title]="'modules.gatekeeper.auth-person.form.title_out' | t" />
    <ion-content class="ion-padding">
      @if (portal && gate.value()?.canAuthorize) {
        <form [formGroup]="form" (ngSubmit)="save()">
          <gatekeeper-unit-field [portal]="portal" />
          <q-item-group name="visitor">
            <ion-input
              formControlName="visitor"
              autocapitalize="words"
              [label]="'modules.gatekeeper.auth-person.form.visitor' | t"
            />
          </q-item-group>
          <q-item-group name="visitant_type">
            <ion-radio-group
              formControlName="visitant_type"
              [attr.aria-label]="'modules.gatekeeper.auth-person.form.visitant_type' | t"
            >
              <ion-radio value="Visitant">{{ 'modules.gatekeeper.auth-person.form.visitant' | t }}</ion-radio>
              <ion-radio value="ServiceProvider">
                {{ 'modules.gatekeeper.auth-person.form.service_provider' | t }}
              </ion-radio>
            </ion-radio-group>
          </q-item-group>
          <q-send-button />
        </form>
      } @else {
        <q-pending [of]="gate" emptyIcon="lock" [empty]="'common.unauthorized' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class GatekeeperFormOutPage {
  readonly nav = inject<Nav<VisitPrevision>>(Nav);

  private readonly gatekeeperProvider = inject(GatekeeperProvider);
  private readonly pageProvider = inject(PageProvider);

  protected readonly portal = inject(SessionProvider).portal();
  protected readonly gate = load(() => this.gatekeeperProvider.getConfig().pipe(last()));
  protected readonly form = inject(NonNullableFormBuilder).group({
    visitor: ['', Validators.required],
    visitant_type: ['', Validators.required],
    id_user_unit: [onlyUnit(this.portal), Validators.required],
  });

  protected save(): Promise<boolean> {
    return this.pageProvider.create<VisitPrevision | null>(
      path`gatekeeper/exit?id_portal=${this.portal!.id_portal}`,
      this.form,
      async visit => {
        await this.nav.close(visit ?? undefined);
        if (visit && isSet(visit.has_access_key) && visit.visitant_type !== 'ServiceProvider')
          await this.gatekeeperProvider.share(visit);
        await this.pageProvider.showToast(t('modules.gatekeeper.auth-person.form.ts.save.message_success'));
      },
    );
  }
}

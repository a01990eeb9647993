import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Insurer } from '@/modules/insurance/insurer.component';

/** Stands in for a policy: the demonstration has none. */
@Component({
  selector: 'insurance-polices-view-page',
  imports: [Header, Insurer, IonContent, TextPipe],
  template: `
    <q-header [title]="'modules.insurance.home' | t" />
    <ion-content>
      <q-insurer />
      <p>{{ 'modules.insurance.policies.data' | t }}</p>
    </ion-content>
  `,
  styles: 'ion-content > p { text-align: center }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class InsurancePolicesViewPage {}

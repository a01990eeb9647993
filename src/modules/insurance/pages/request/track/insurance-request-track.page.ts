/*
 * Gives its template the insurance state, from which the booked visits are read. The booking page
 * appends to that same state, so a new visit arrives here through the signal, with nothing to
 * load. The page itself changes nothing.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { DatePipe } from '@/app/format';
import { TextPipe } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Section } from '@/components/section/section.component';
import { InsuranceProvider } from '@/modules/insurance/insurance.provider';
import { Insurer } from '@/modules/insurance/insurer.component';

/** The visits that the user has booked. */
@Component({
  selector: 'insurance-request-track-page',
  imports: [
    DatePipe,
    Empty,
    Header,
    Insurer,
    IonBadge,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    Section,
    TextPipe,
  ],
  templateUrl: './insurance-request-track.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class InsuranceRequestTrackPage {
  /**
   * Protected and not private, because the template reads it. `requests` is undefined until the
   * first booking, and a visit's service and time may be null.
   */
  protected readonly insurance = inject(InsuranceProvider);
}

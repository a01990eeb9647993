/*
 * Fetches the absences of the signed-in user in the current portal and shows a card for each. As
 * long as the loader has no value, the pending component stands in for the cards and follows the
 * same loader. The cards are tracked by their position, since a period carries no id. The class
 * does no sorting or filtering, so the cards keep the order of the loaded value.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { ApiProvider } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The dates are texts of the platform, to be shown as they are. */
interface LeaveOfAbsencePeriod {
  /**
   * Serves as the heading of the card, so it is shown untranslated.
   */
  type: string;
  /**
   * Printed before the end with a dash between them. If the end is null or missing, a translated
   * "until now" text takes its place; an empty text would be printed as it is.
   */
  begin: string;
  /** Missing as long as the employee is away. */
  end?: string | null;
}

/** When the signed-in employee was away from work, and why. */
@Component({
  selector: 'leave-of-absence-page',
  imports: [
    Header,
    IonCard,
    IonCardContent,
    IonCardHeader,
    IonCardTitle,
    IonContent,
    IonIcon,
    Pending,
    Refresher,
    TextPipe,
  ],
  template: `
    <q-header [title]="'modules.payroll.index.items.leave_of_absence.title' | t" />
    <ion-content>
      <q-refresher />
      @if (periods.value(); as periods) {
        <div class="cards">
          @for (period of periods; track $index) {
            <ion-card>
              <ion-card-header>
                <ion-card-title role="heading" aria-level="2">{{ period.type }}</ion-card-title>
              </ion-card-header>
              <ion-card-content>
                <dl>
                  <div>
                    <dt>{{ 'modules.payroll.leave_of_absence.fields.period' | t }}</dt>
                    <dd>
                      <ion-icon name="calendar" aria-hidden="true" />
                      {{ period.begin }} - {{ period.end ?? ('modules.payroll.leave_of_absence.fields.until_now' | t) }}
                    </dd>
                  </div>
                </dl>
              </ion-card-content>
            </ion-card>
          }
        </div>
      } @else {
        <q-pending [of]="periods" />
      }
    </ion-content>
  `,
  styles: `
    .cards {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 300px), 1fr));
    }
    ion-card {
      margin-bottom: 0;
    }
    ion-icon {
      vertical-align: -2px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LeaveOfAbsencePage {
  /**
   * Session and api are read inside the function, so each run of it takes the portal and user of
   * that moment. It also has to be a function because both fields are assigned further down.
   * Without a signed-in user, id_user is undefined.
   */
  protected readonly periods = load(() =>
    this.api.get<LeaveOfAbsencePeriod[] | null>('payroll/leave_of_absence', {
      id_portal: this.session.idPortal(),
      id_user: this.session.user()?.id_user,
    }),
  );

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
}

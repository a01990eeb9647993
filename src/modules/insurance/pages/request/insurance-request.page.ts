/*
 * Lists the kinds of repair that the assistance covers and opens the booking page on a tap. The
 * entries come ready with label and icon from the plans module, and the list's configuration says
 * where each part goes.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Insurer } from '@/modules/insurance/insurer.component';
import { getServices } from '@/modules/insurance/plans';

/** What the insured can have repaired. */
@Component({
  selector: 'insurance-request-page',
  imports: [Header, Insurer, IonContent, List, TextPipe],
  template: `
    <q-header [title]="'modules.insurance.request.tab' | t" />
    <ion-content>
      <q-insurer />
      <q-list
        [caption]="'modules.insurance.request.title' | t"
        [data]="services"
        [config]="config"
        (itemsAction)="request()"
      />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class InsuranceRequestPage {
  protected readonly services = getServices();
  protected readonly config: ListConfig<(typeof this.services)[number]> = {
    item: {
      title: 'label',
      // A function, as the icon differs from entry to entry; `title` names the property instead.
      iconLeft: ({ icon }) => icon,
      // The same words on each entry, whatever it is.
      badgeRight: () => t('modules.insurance.request.tab'),
      textWrap: true,
    },
  };

  private readonly nav = inject(Nav);

  /**
   * The tapped service isn't handed on: each entry opens the same booking page, which books an
   * electrician.
   */
  protected request() {
    this.nav.modal('insurance-request-booking');
  }
}

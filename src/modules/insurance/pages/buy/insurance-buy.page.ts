/*
 * Lets the user pick a plan and stores it in the session's insurance state. The chosen key is the
 * source: the plan with its price and coverages is computed from it, so the two can't disagree.
 * Finishing closes the page, then appends the plan to the state, then shows a toast. The policies
 * page reads the same state and finds the plan there.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { UnitLabelPipe, formatMoney } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { InsuranceProvider } from '@/modules/insurance/insurance.provider';
import { Insurer } from '@/modules/insurance/insurer.component';
import { type InsurancePlan, type PlanKey, getPlan, getServices, planKeys } from '@/modules/insurance/plans';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Takes out one of the demonstration's plans, in two steps. */
@Component({
  selector: 'insurance-buy-page',
  imports: [
    Header,
    Insurer,
    IonButton,
    IonContent,
    IonIcon,
    IonInput,
    IonSelect,
    IonSelectOption,
    ItemGroup,
    List,
    TextPipe,
    UnitLabelPipe,
  ],
  templateUrl: './insurance-buy.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class InsuranceBuyPage {
  protected readonly step = signal<'choose' | 'pay'>('choose');
  /**
   * The gold plan is chosen beforehand, so there is a plan to show and to buy from the start.
   */
  protected readonly key = signal<PlanKey>('gold');
  protected readonly plan = computed(() => getPlan(this.key()));
  /**
   * Built once, when the page is created. The price is text and goes in as it stands: gold reads
   * "R$ 29,90 - " and then its label.
   */
  protected readonly options = planKeys.map(key => {
    const { price, label } = getPlan(key);
    return { key, label: `R$ ${price} - ${label}` };
  });

  protected readonly coverages: ListConfig<InsurancePlan['coverages'][number]> = {
    item: {
      title: 'label',
      iconLeft: 'checkmark',
      badgeRight: ({ coverage }) => formatMoney(coverage, 0, true),
      textWrap: true,
    },
  };
  protected readonly services = getServices();
  protected readonly servicesConfig: ListConfig<(typeof this.services)[number]> = {
    item: { title: 'label', iconLeft: ({ icon }) => icon, textWrap: true },
  };

  protected readonly portal = inject(SessionProvider).portal;
  private readonly insurance = inject(InsuranceProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);

  protected async finish() {
    // Read before the first await, so that what is stored is the plan as it was chosen at the tap.
    const plan = this.plan();
    // The page closes first of all, so that a second tap buys nothing.
    await this.nav.close();
    // Appends to a new array and keeps the other fields, so visits and the skipped introduction
    // survive. The first plan remains the first, and that is the one the policies page looks at.
    await this.insurance.change(state => ({ ...state, coverages: [...(state.coverages ?? []), plan] }));
    await this.pageProvider.showToast(t('modules.insurance.buy.success'));
  }
}

import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { platform } from '@/app/device';
import { shieldTap } from '@/app/double-tap';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { Stars } from '@/components/stars/stars.component';
import { ApiProvider } from '@/providers/api.provider';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { PageProvider } from '@/providers/page.provider';

/** Asks for a rating of the app. Who likes it is sent on to the phone's store, who doesn't can say why. */
@Component({
  selector: 'q-app-review-modal',
  imports: [IonButton, IonContent, IonTextarea, ItemGroup, ReactiveFormsModule, SendButton, Stars, TextPipe],
  templateUrl: './app-review-modal.page.html',
  styleUrl: './app-review-modal.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AppReviewModal {
  /** Offers to be asked another time. */
  readonly showSkip = input(false);

  protected readonly step = signal<'rate' | 'improve' | 'improve-success'>('rate');
  protected readonly selected = signal(0);
  protected readonly form = inject(NonNullableFormBuilder).group({ review: '' });

  protected readonly nav = inject(Nav);
  private readonly api = inject(ApiProvider);
  private readonly appReview = inject(AppReviewProvider);
  private readonly pageProvider = inject(PageProvider);

  protected select(rating: number): void {
    this.selected.set(rating);
    if (rating >= 4) this.sendRate();
  }

  protected sendRate(): void {
    const score = this.selected();
    this.appReview.register({ rate: score, rateDate: new Date() });
    // Apple wants every user to be able to rate in the store.
    if (score < 4 && platform !== 'ios') return this.goTo('improve');
    this.api.post('app-review', { score }).subscribe({ error: console.warn });
    void this.appReview.openStore().catch(error => this.pageProvider.showError(error));
    void this.nav.close();
  }

  protected sendImprove(): Promise<boolean> {
    const body = { score: this.selected(), ...this.form.getRawValue() };
    return this.pageProvider.create('app-review', this.form, () => this.goTo('improve-success'), { body });
  }

  protected skip(): void {
    this.appReview.register({ skipped: new Date() });
    void this.nav.close();
  }

  /** The next step has its button where the last one had its own. */
  private goTo(step: 'improve' | 'improve-success') {
    shieldTap();
    this.step.set(step);
  }
}

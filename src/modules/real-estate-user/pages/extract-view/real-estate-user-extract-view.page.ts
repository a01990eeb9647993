import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ViewEncapsulation,
  computed,
  inject,
  input,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { isNative } from '@/app/device';
import { TextPipe } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { TextDirective } from '@/components/text/text.directive';
import { type RealEstateExtract, monthOf } from '@/modules/real-estate-user/records';

/** An owner's statement for a month: a wide document, for which the phone is turned. */
@Component({
  selector: 'real-estate-user-extract-view-page',
  imports: [Empty, Header, IonContent, TextDirective, TextPipe],
  template: `
    <q-header [title]="month()" />
    <ion-content class="ion-padding">
      @if (content(); as content) {
        <div class="extract" [qText]="content"></div>
      } @else {
        <q-empty icon="document" [text]="'modules.real-estate-user.renter.unreadable' | t" />
      }
    </ion-content>
  `,
  styles: `
    .extract {
      overflow-x: auto;
    }
    .extract :is(td, th) {
      padding: 4px 6px;
    }
  `,
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class RealEstateUserExtractViewPage {
  readonly extract = input.required<RealEstateExtract>();

  protected readonly month = computed(() => monthOf(this.extract()));
  protected readonly content = computed(() => {
    try {
      return atob(this.extract().content ?? '');
    } catch {
      return '';
    }
  });

  constructor() {
    void turnScreen('landscape');
    // A page is not told that it is left when the modal around it closes.
    inject(DestroyRef).onDestroy(() => {
      void turnScreen('portrait');
      void turnScreen();
    });
  }
}

/** Turns the screen and holds it there, where the phone lets it; without an orientation the phone may turn freely again. */
async function turnScreen(orientation?: 'landscape' | 'portrait') {
  if (!isNative) return;
  const { ScreenOrientation } = await import('@capacitor/screen-orientation');
  await (orientation ? ScreenOrientation.lock({ orientation }) : ScreenOrientation.unlock()).catch(console.warn);
}

import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Nav } from '@/app/nav';
import type { PageName } from '@/app/pages';
import { type TextKey, TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';

interface Intro {
  icon: string;
  header: TextKey;
  title: TextKey;
  text?: TextKey;
}

const face = { icon: 'happy-outline', header: 'modules.access-key.facial-recognition.register' } as const;

const intros: Partial<Record<PageName, Intro>> = {
  'pre-facial-recognition': {
    ...face,
    title: 'modules.access-key.facial-recognition.title',
    text: 'modules.access-key.facial-recognition.pre',
  },
  'pre-facial-tips': { ...face, title: 'modules.access-key.facial-recognition.tips-title' },
  'pre-fingerprint': {
    icon: 'finger-print',
    header: 'modules.access-key.finger-print.title',
    title: 'modules.access-key.finger-print.pre.title',
    text: 'modules.access-key.finger-print.pre.desc',
  },
  'pre-tag': {
    icon: 'pricetags-outline',
    header: 'modules.access-key.tag.title',
    title: 'modules.access-key.tag.pre.title',
    text: 'modules.access-key.tag.pre.desc',
  },
};

/** Says what a credential is good for, and gives way to the page that takes it. */
@Component({
  selector: 'enrolment-intro-page',
  imports: [Header, IonButton, IonContent, IonIcon, TextPipe],
  templateUrl: './enrolment-intro.page.html',
  styleUrl: './enrolment-intro.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class EnrolmentIntroPage {
  /** The page that comes next, and what it gets as its `data`. */
  readonly modal = input<PageName>('user-facial-recognition');
  readonly data = input<object>();

  protected readonly nav = inject(Nav);
  protected readonly intro = intros[this.nav.name]!;

  protected continue() {
    void this.nav.setRoot(this.modal(), { data: this.data() });
  }
}

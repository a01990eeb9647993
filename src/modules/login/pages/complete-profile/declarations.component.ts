import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { IonList } from '@ionic/angular/ion-list';
import { type Observable, firstValueFrom } from 'rxjs';
import { type Modal, Nav } from '@/app/nav';
import type { Portal } from '@/app/records';
import { type TextKey, TextPipe, t } from '@/app/texts';
import { Declaration } from '@/components/declaration/declaration.component';
import { Section } from '@/components/section/section.component';
import type { MeModeration } from '@/modules/user/records';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider } from '@/providers/page.provider';

/** Something to register, or to declare not to have or need. */
interface Question {
  issue: 'other_users' | 'pets' | 'vehicles' | 'request_access_device';
  icon: string;
  texts: Record<'title' | 'yes' | 'no', TextKey>;
  /** Asked only once the management has accepted the registration. */
  moderated?: boolean;
  openForm: () => Modal<unknown>;
  ignore: (id_portal: number) => Observable<unknown>;
}

/** The questions that a portal still asks its new resident. */
@Component({
  selector: 'login-declarations',
  imports: [Declaration, IonList, Section, TextPipe],
  template: `
    @for (question of open(); track question.issue) {
      <q-section [icon]="question.icon" [title]="question.texts.title | t">
        <ion-list>
          <q-declaration
            #declaration
            [attr.aria-label]="question.texts.title | t"
            [yes]="question.texts.yes | t"
            [no]="question.texts.no | t"
            (chosen)="$event === 'yes' ? register(question, declaration) : ignore(question, declaration)"
          />
        </ion-list>
      </q-section>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Declarations {
  readonly moderation = input.required<MeModeration>();
  readonly portal = input.required<Portal>();
  /** The platform has another record now, or may have one: an answer can get lost. */
  readonly changed = output();

  /** What the user has declared while this record is shown. */
  private readonly ignored = linkedSignal<MeModeration, Question[]>({ source: this.moderation, computation: () => [] });

  protected readonly open = computed(() => {
    const { moderated, profile_issues, user } = this.moderation();
    return this.questions.filter(
      question =>
        profile_issues?.some(({ key }) => key === question.issue) &&
        (moderated || !question.moderated) &&
        !user?.[`${question.issue}_ignore`] &&
        !this.ignored().includes(question),
    );
  });

  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly userProvider = inject(UserProvider);

  private readonly questions: Question[] = [
    {
      issue: 'other_users',
      icon: 'people',
      texts: {
        title: 'modules.login.complete_profile.other_users_in_your_unit.title',
        yes: 'modules.login.complete_profile.other_users_in_your_unit.yes',
        no: 'modules.login.complete_profile.other_users_in_your_unit.no',
      },
      moderated: true,
      openForm: () => this.nav.modal('others-users-form', { id_unit: this.portal().units?.[0]?.id_unit }),
      ignore: id_portal => this.userProvider.ignoreOthersUser(true, id_portal),
    },
    {
      issue: 'pets',
      icon: 'paw',
      texts: {
        title: 'modules.user.other-form.pet.title',
        yes: 'modules.user.other-form.pet.has_yes',
        no: 'modules.user.other-form.pet.has_no',
      },
      openForm: () => this.nav.modal('pet-form'),
      ignore: id_portal => this.userProvider.ignorePets(true, id_portal),
    },
    {
      issue: 'vehicles',
      icon: 'car',
      texts: {
        title: 'modules.user.other-form.vehicle.title',
        yes: 'modules.user.other-form.vehicle.has_yes',
        no: 'modules.user.other-form.vehicle.has_no',
      },
      openForm: () => this.nav.modal('vehicle-form'),
      ignore: id_portal => this.userProvider.ignoreVehicles(true, id_portal),
    },
    {
      issue: 'request_access_device',
      icon: 'pricetags',
      texts: {
        title: 'modules.login.complete_profile.request_access_device.title',
        yes: 'modules.login.complete_profile.request_access_device.yes',
        no: 'modules.login.complete_profile.request_access_device.no',
      },
      moderated: true,
      openForm: () => this.nav.modal('access-device', { open_form_on_init: true }),
      ignore: id_portal => this.userProvider.ignoreRequestAccessDevice(true, id_portal),
    },
  ];

  protected async register(question: Question, declaration: Declaration): Promise<void> {
    if (!(await question.openForm().closed)) declaration.choice.set(undefined);
    this.changed.emit();
  }

  protected async ignore(question: Question, declaration: Declaration): Promise<void> {
    const title = t(`modules.login.complete_profile.ignore_messages.${question.issue}_ignore`);
    if (!(await this.pageProvider.confirm({ title, yes: t('common.confirm'), no: t('common.cancel') })))
      return declaration.choice.set(undefined);
    this.ignored.update(ignored => [...ignored, question]);
    try {
      await firstValueFrom(question.ignore(this.portal().id_portal));
      void this.pageProvider.showToast(t('common.data_updated_successfully'));
    } catch (error) {
      this.ignored.update(ignored => ignored.filter(other => other !== question));
      void this.pageProvider.showError(error);
    }
    this.changed.emit();
  }
}

import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormBuilder, Validators } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import type { Field } from '@/components/fields/fields.component';
import { type Enrolment, ReaderForm } from '@/modules/access-key/reader-form.component';
import type { AccessControlDevice } from '@/modules/access-key/records';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';

/** The platform counts the fingers across both hands, from the left little finger on. */
const fingers = [5, 6, 7, 8, 9, 4, 3, 2, 1, 0] as const;

/** Has a reader take a fingerprint. */
@Component({
  selector: 'user-fingerprint-capture-page',
  imports: [ReaderForm, TextPipe],
  template: `
    <q-reader-form
      [title]="'modules.access-key.finger-print.title' | t"
      [device]="device()"
      [form]="form"
      [fields]="fields"
      [capture]="capture"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserFingerprintCapturePage {
  readonly device = input.required<AccessControlDevice>();

  private readonly nav = inject(Nav);
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);

  protected readonly form = inject(FormBuilder).group({
    finger: [null as number | null, Validators.required],
    time: ['15000', Validators.required],
  });
  protected readonly fields: Field<typeof this.form.value>[] = [
    {
      name: 'finger',
      label: t('modules.access-key.finger-print.form.finger'),
      options: fingers.map(code => ({ code, label: t(`modules.access-key.finger-print.fingers.${code}`) })),
    },
    {
      name: 'time',
      label: t('modules.access-key.finger-print.form.time'),
      options: [15, 30].map(seconds => ({
        code: `${seconds}000`,
        label: t('modules.access-key.finger-print.form.seconds', { seconds }),
      })),
    },
  ];

  protected readonly capture = async (request: Enrolment) => {
    const loading = this.pageProvider.loading(t('modules.access-key.finger-print.form.capture-message'));
    try {
      // Answered once the reader has the finger.
      const captured = await this.send<{ template: string; type: string }>(
        'access-control/user/device/fingerprint',
        request,
      );
      if (!captured?.template) throw new Error();
      const { template, type } = captured;
      loading.setText(t('modules.access-key.finger-print.form.capture-success'));
      await this.send('access-control/user/device/send-fingerprint', { ...request, template, type });
      await loading.close();
      await this.pageProvider.modalSuccess(this.nav, t('modules.access-key.finger-print.form.success'));
    } catch (error) {
      await loading.close();
      await this.pageProvider.showError(error, { text: t('modules.access-key.finger-print.form.error') });
    }
  };

  private send<T>(path: string, body: object): Promise<T | null> {
    return firstValueFrom(this.api.post<T | null>(path, body), { defaultValue: null });
  }
}

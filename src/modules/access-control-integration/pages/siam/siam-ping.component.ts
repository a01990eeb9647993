/*
 * Asks the platform how it finds the SIAM of the given install and shows the outcome as a notice.
 * A failed request is turned into a result with has_error, so the template treats it like a
 * problem that the platform reports itself. The list of tests is derived from that same result,
 * and the retry button runs the request again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { catchError, of } from 'rxjs';
import { type Loaded, load } from '@/app/load';
import type { Install } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { getErrorMessage, isSessionRefused } from '@/providers/page.provider';

/** How the platform finds a SIAM. */
interface SiamPing {
  message?: string;
  has_error?: boolean;
  version_is_supported?: boolean;
  /** What the SIAM has listed. */
  checkup?: Partial<Record<(typeof TESTS)[number], boolean>> | null;
}

/**
 * The order is the one shown. A name serves as key into checkup and as the end of two text keys,
 * so a new test needs a label and a failure text as well.
 */
const TESTS = ['list_users', 'list_profiles', 'list_devices', 'list_guest_devices', 'list_resources'] as const;

/** Says whether the SIAM can be worked with. That is advice: the page goes on in any case. */
@Component({
  selector: 'access-control-integration-siam-ping',
  imports: [IonButton, IonIcon, IonSpinner, TextPipe],
  template: `
    @if (ping.isLoading()) {
      <div class="notice" role="status">
        <ion-spinner name="crescent" aria-hidden="true" />
        {{ 'modules.access-control-integration.siam_ping.loading' | t }}
      </div>
    }
    @if (ping.value(); as result) {
      @if (result.has_error) {
        <div class="notice danger" role="alert">
          <div>
            {{ 'modules.access-control-integration.siam_ping.advice' | t }}
            @for (test of tests(); track test.label) {
              <p>
                {{ test.label }} <strong>{{ test.result }}</strong>
              </p>
            }
            <p>{{ result.message }}</p>
            <ion-button fill="outline" color="dark" [disabled]="ping.isLoading()" (click)="ping.reload()">
              <ion-icon slot="start" name="refresh" aria-hidden="true" />
              {{ 'modules.access-control-integration.siam_ping.retry' | t }}
            </ion-button>
          </div>
        </div>
      } @else if (result.message) {
        <div class="notice success" role="status">
          <ion-icon name="checkmark-circle" aria-hidden="true" />
          {{ result.message }}
        </div>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SiamPingCard {
  readonly install = input.required<Install>();

  /**
   * The request has to wait until construction is over: the required install has no value before
   * that, and integration is set further down.
   */
  protected readonly ping: Loaded<SiamPing> = load(() =>
    this.integration.run<SiamPing | null>(this.install(), 'access_control_ping').pipe(
      catchError((error: unknown) => {
        // A refused session says nothing about the SIAM, so it is passed on as an error and not
        // turned into a result.
        if (isSessionRefused(error)) throw error;
        // Keeps the version and checkup of the value held so far. Without one the spread adds
        // nothing, tests() is empty and the message stands alone under the advice.
        return of({ ...this.ping.value(), message: getErrorMessage(error), has_error: true });
      }),
    ),
  );
  /** The tests that the SIAM has passed or failed; none if the platform does not support its version. */
  protected readonly tests = computed(() => {
    const { version_is_supported, checkup } = this.ping.value() ?? {};
    if (!version_is_supported) return [];
    // A test that checkup lacks counts as failed, so a supported version with a null checkup gives
    // five failures.
    return TESTS.map(test => ({
      label: t(`modules.access-control-integration.siam_ping.tests.${test}`),
      result: checkup?.[test] ? t('common.ok') : t(`modules.access-control-integration.siam_ping.failures.${test}`),
    }));
  });

  private readonly integration = inject(AccessControlIntegrationProvider);
}

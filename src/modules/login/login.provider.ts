import { Injectable, inject } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { deviceInfo } from '@/app/device';
import { environment } from '@/app/environment';
import { Navigation } from '@/app/navigation';
import type { User } from '@/app/records';
import { StartUp } from '@/app/start-up';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The way in, whatever a user signs in with. */
@Injectable({ providedIn: 'root' })
export class LoginProvider {
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly navigation = inject(Navigation);
  private readonly startUp = inject(StartUp);

  private signingIn?: Promise<void>;

  /** Starts a new session with the credentials in the form, and lets the user choose a portal. A second tap is ignored. */
  signIn(path: 'auth/login' | 'auth/facebook', credentials: AbstractControl<object | null>): Promise<void> {
    return (this.signingIn ??= this.send(path, credentials).finally(() => (this.signingIn = undefined)));
  }

  private async send(path: string, credentials: AbstractControl<object | null>) {
    await this.session.clearSession();
    const { app_key: key, version } = environment;
    const body = { ...credentials.value, key, version, device: await deviceInfo() };
    // There is nobody yet whom a refusal could sign out: the form stays.
    await this.pageProvider.create<User>(path, credentials, user => this.enter(user), { body, guest: true });
  }

  private async enter(user: User) {
    await this.session.registerUser(user);
    void this.startUp.startPush();
    const isCurrent = this.session.watch();
    const below = await this.navigation.shownPage();
    const selection = this.navigation.modal('login-portal-selection');
    // Who goes back from the choice stands at the sign-in again, and is not signed in.
    void selection.closed.then(async () => {
      const shown = await this.navigation.shownPage();
      if (shown?.nav === below?.nav && isCurrent()) await this.session.clearSession();
    });
    await selection.shown;
  }
}

import { isNative, isTappedAgain } from '@/app/device';
import { environment } from '@/app/environment';
import { UserError, t } from '@/app/texts';

/**
 * Has the user sign in with Facebook at the hosted authentication service, and gives Facebook's token. Undefined when the
 * user thinks better of it; an error to show when it fails. `mayAsk` says whether the user is still there to tap once more.
 */
export async function signInWithFacebook(mayAsk: () => boolean): Promise<string | undefined> {
  const [{ FirebaseAuthentication }, { initializeApp }] = await Promise.all([
    import('@capacitor-firebase/authentication'),
    import('firebase/app'),
  ]);
  const { api_key: apiKey, auth_domain: authDomain, project_id: projectId } = environment.firebase;
  // Inside the native app the service's settings belong to the native project.
  if (!isNative) initializeApp({ apiKey, authDomain, projectId });
  try {
    const { credential } = await FirebaseAuthentication.signInWithFacebook();
    // The session is the platform's. The service would keep the account on the phone, for whoever uses it next.
    await FirebaseAuthentication.signOut().catch(console.warn);
    return credential?.accessToken;
  } catch (error) {
    if (/cancel|closed-by-user/.test(String(error))) return undefined;
    // Safari opens the service's window only right after a tap, not once all this has loaded.
    if (/popup-blocked/.test(String(error)) && mayAsk())
      return (await isTappedAgain()) ? signInWithFacebook(() => false) : undefined;
    // The service has its own words for it, in English.
    throw new UserError(t('common.send_error_message'), { cause: error });
  }
}

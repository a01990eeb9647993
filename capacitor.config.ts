import type { CapacitorConfig } from '@capacitor/cli';
import { dependencies } from './package.json' with { type: 'json' };
import { settings } from './scripts/settings.ts';

const config: CapacitorConfig = {
  appId: settings.app_id,
  appName: settings.name,
  webDir: 'dist/app/browser',
  plugins: {
    FirebaseAuthentication: { providers: settings.facebook ? ['facebook.com'] : [] },
    // Pages end above the keyboard.
    Keyboard: { resize: 'native' },
    PushNotifications: { presentationOptions: ['banner', 'list', 'badge', 'sound'] },
    // It goes after half a second, also where the web view is too old for the app to start.
    SplashScreen: { launchAutoHide: true },
    // Dark signs: behind them lies the page, which is light.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
  },
  // Facebook's sign-in is for Android only: on iPhones it demands to track the user.
  ios: { includePlugins: Object.keys(dependencies).filter(name => name !== '@capacitor-firebase/authentication') },
};

export default config;

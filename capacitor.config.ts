import type { CapacitorConfig } from '@capacitor/cli';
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
    SplashScreen: { launchAutoHide: false },
    // Dark signs: behind them lies the page, which is light.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
  },
  experimental: {
    ios: {
      spm: {
        swiftToolsVersion: '6.1',
        // Its folder's name is also that of a package which it needs itself.
        packageOptions: { '@capacitor-firebase/authentication': { symlink: true } },
        packageTraits: { '@capacitor-firebase/authentication': [settings.facebook ? 'Facebook' : 'Lite'] },
      },
    },
  },
};

export default config;

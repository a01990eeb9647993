import { readFileSync } from 'node:fs';
import type { CapacitorConfig } from '@capacitor/cli';
import { type Environment, environment } from './src/app/environment';

/** The same settings as those of the build: the client's, if SETTINGS names their file. */
const file = process.env['SETTINGS'];
const settings = file ? (JSON.parse(readFileSync(file, 'utf8')) as Environment) : environment;

const config: CapacitorConfig = {
  appId: settings.app_id,
  appName: settings.name,
  webDir: 'dist/app/browser',
  plugins: {
    FirebaseAuthentication: { providers: settings.facebook ? ['facebook.com'] : [] },
    // Pages end above the keyboard.
    Keyboard: { resize: 'native' },
    PushNotifications: { presentationOptions: ['alert', 'badge', 'sound'] },
    SplashScreen: { launchAutoHide: false },
  },
  experimental: {
    // Its folder's name is also that of a package which it needs itself.
    ios: { spm: { packageOptions: { '@capacitor-firebase/authentication': { symlink: true } } } },
  },
};

export default config;

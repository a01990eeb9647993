// Gives the Xcode project the client's name and identifier. The Android project reads them from capacitor.config.json.
import { readFileSync, writeFileSync } from 'node:fs';

const read = (file: string) => JSON.parse(readFileSync(file, 'utf8')) as Record<string, string>;
const { appId, appName } = read('ios/App/App/capacitor.config.json');

writeFileSync(
  'ios/client.xcconfig',
  `APP_NAME = ${appName}
MARKETING_VERSION = ${read('package.json')['version']}
PRODUCT_BUNDLE_IDENTIFIER = ${appId}
`,
);

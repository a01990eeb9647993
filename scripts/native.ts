// Gives the Android and Xcode projects what they need to know of the client: android/client.json and ios/client.xcconfig.
import { mkdirSync, writeFileSync } from 'node:fs';
import { settings } from './settings.ts';

const { app_id, name, version, facebook } = settings;
const color = hexadecimal(settings.primary_color);

writeFileSync('android/client.json', JSON.stringify({ app_id, name, version, color, facebook }, null, 2));

writeFileSync(
  'ios/client.xcconfig',
  `APP_NAME = ${name}
MARKETING_VERSION = ${version}
PRODUCT_BUNDLE_IDENTIFIER = ${app_id}
`,
);

const colorSet = 'ios/App/App/Assets.xcassets/Brand.colorset';
const [red, green, blue] = color.match(/[\da-f]{2}/gi)!.map(channel => `0x${channel}`);
const components = { red, green, blue, alpha: '1.000' };
mkdirSync(colorSet, { recursive: true });
writeFileSync(
  `${colorSet}/Contents.json`,
  JSON.stringify({
    colors: [{ idiom: 'universal', color: { 'color-space': 'srgb', components } }],
    info: { author: 'xcode', version: 1 },
  }),
);

/** What the screens of the phone itself can be painted with. */
function hexadecimal(color: string) {
  const hex = color.replace(/^#(.)(.)(.)$/, '#$1$1$2$2$3$3');
  if (/^#[\da-f]{6}$/i.test(hex)) return hex;
  console.error(`primary_color must be hexadecimal, like #005a9c, and not "${color}": the splash screen shows it.`);
  return process.exit(1);
}

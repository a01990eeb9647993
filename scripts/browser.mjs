// The browser that runs the tests. setup.mjs asks for it too: this runs on an older Node and without any package.
import { accessSync, constants, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'Chromium', 'Google Chrome'];
const folders = [
  ...(process.env.PATH ?? '').split(delimiter),
  '/usr/bin',
  '/snap/bin',
  '/Applications/Google Chrome.app/Contents/MacOS',
  '/Applications/Chromium.app/Contents/MacOS',
];

/** The program that CHROMIUM names, or the Chromium or Chrome of this machine. Without one Playwright looks for its own. */
export const browser = process.env.CHROMIUM || names.map(findProgram).find(Boolean);

/** @param {string} name */
export function findProgram(name) {
  return folders.map(folder => join(folder, name)).find(isProgram);
}

/** @param {string} path */
export function isProgram(path) {
  try {
    accessSync(path, constants.X_OK);
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

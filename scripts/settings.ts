import { readFileSync } from 'node:fs';
import { type Environment, environment, requiredSettings } from '../src/app/environment.ts';

/** The client's settings file. */
export const settingsFile = process.env['SETTINGS'];

/** What is built: the client's app, or the one for the local platform. */
export const settings = settingsFile ? read(settingsFile) : environment;

function read(file: string) {
  const settings = JSON.parse(readFileSync(file, 'utf8')) as Environment;
  const missing = requiredSettings.filter(key => settings[key] === undefined);
  if (missing.length) {
    console.error(`${file} lacks: ${missing.join(', ')}`);
    process.exit(1);
  }
  return settings;
}

import { readFileSync } from 'node:fs';
import { type Environment, environment } from '../src/app/environment.ts';

/** The client's settings file. */
export const settingsFile = process.env['SETTINGS'];

/** The keys that a client's settings must hold. */
const required = (Object.keys(environment) as (keyof Environment)[]).filter(key => key !== 'insurer');

/** What is built: the client's app, or the one for the local platform. */
export const settings = settingsFile ? read(settingsFile) : environment;

function read(file: string) {
  const settings = JSON.parse(readFileSync(file, 'utf8')) as Environment;
  const missing = required.filter(key => settings[key] === undefined);
  if (missing.length) {
    console.error(`${file} lacks: ${missing.join(', ')}`);
    process.exit(1);
  }
  return settings;
}

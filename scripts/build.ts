// Builds the app into dist/app: for the local platform, or for the client whose settings file SETTINGS names.
// With --if-changed only when dist/app is not already the local build of the sources as they are.
import ng from '@angular/cli';
import { globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { requiredSettings } from '../src/app/environment.ts';
import { prepareFirstLoad } from './first-load.ts';

/** Marks a finished local build. Each build empties the folder first, so a client's build has no mark. */
const mark = 'dist/app/local-build';
const sources = ['src/**', 'angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.app.json', 'scripts/*.ts'];

const settingsFile = process.env['SETTINGS'];
if (settingsFile || !process.argv.includes('--if-changed') || !isCurrent()) await build();

async function build() {
  const started = new Date();
  // In this process, since other users of the machine could read a command line.
  const define = settingsFile ? ['--define', `SETTINGS=${readSettings(settingsFile)}`] : [];
  const code = await ng({ cliArgs: ['build', ...define] });
  if (code || !prepareFirstLoad('dist/app')) process.exit(code || 1);
  if (!settingsFile) writeFileSync(mark, started.toISOString());
}

function readSettings(file: string) {
  const settings = JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>;
  const missing = requiredSettings.filter(key => settings[key] === undefined);
  if (missing.length) {
    console.error(`${file} lacks: ${missing.join(', ')}`);
    process.exit(1);
  }
  return JSON.stringify(settings);
}

function isCurrent() {
  const built = statSync(mark, { throwIfNoEntry: false }) && Date.parse(readFileSync(mark, 'utf8'));
  return !!built && globSync(sources).every(path => statSync(path).mtimeMs < built);
}

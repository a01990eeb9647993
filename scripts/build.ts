// Builds the app into dist/app: for the local platform, or for the client whose settings file SETTINGS names.
// With --if-changed only when dist/app is not already the local build of the sources as they are.
import ng from '@angular/cli';
import { globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { prepareFirstLoad } from './first-load.ts';
import { settings, settingsFile } from './settings.ts';

/** What a phone may have to fetch, in KB after compression, before the first page shows. */
const budget = 160;

/** Marks a finished local build. Each build empties the folder first, so a client's build has no mark. */
const mark = 'dist/app/local-build';
const sources = ['src/**', 'angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.app.json', 'scripts/*.ts'];

if (settingsFile || !process.argv.includes('--if-changed') || !isCurrent()) await build();

async function build() {
  const started = new Date();
  // In this process, since other users of the machine could read a command line.
  const define = settingsFile ? ['--define', `SETTINGS=${JSON.stringify(settings)}`] : [];
  const code = await ng({ cliArgs: ['build', ...define] });
  if (code) process.exit(code);
  const size = prepareFirstLoad('dist/app');
  // A client's settings may hold pictures.
  if (settingsFile) return;
  if (size > budget) {
    console.error(`The first load outgrew its ${budget} KB: import what the first page does not need lazily.`);
    process.exit(1);
  }
  writeFileSync(mark, started.toISOString());
}

function isCurrent() {
  const built = statSync(mark, { throwIfNoEntry: false }) && Date.parse(readFileSync(mark, 'utf8'));
  return !!built && globSync(sources).every(path => statSync(path).mtimeMs < built);
}

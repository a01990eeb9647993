// Sees to what the other npm scripts need: the packages and, where its arguments name them, the build of `npm run watch`
// and a browser for the tests.
// Runs on the machine's own Node and before any package is there. Everything after it runs on the packages' newer Node.
import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { browser, findProgram, isProgram } from './browser.mjs';

process.chdir(fileURLToPath(new URL('..', import.meta.url)));
const needs = process.argv.slice(2);

if (packagesAreOld()) {
  console.log('Installing the packages...');
  // Through a shell, since npm is a script of its own on Windows. Quiet about the machine's older Node.
  run('npm ci --no-audit --no-fund --loglevel=error', { shell: true });
}
if (needs.includes('watch') && !existsSync('dist/watch/browser/index.html')) {
  stop('These tests run on the build of `npm run watch`: start it in another terminal, and wait until it has built.');
}
if (needs.includes('browser') && !(await hasBrowser())) installChromium();

function packagesAreOld() {
  const installed = 'node_modules/.package-lock.json';
  return !existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs;
}

async function hasBrowser() {
  if (browser && !isProgram(browser)) stop(`CHROMIUM is set to ${browser}, which is not a program.`);
  return !!browser || isProgram((await import('@playwright/test')).chromium.executablePath());
}

function installChromium() {
  const root = process.getuid?.() === 0;
  // A password can only be asked for where somebody sits.
  const sudo = root ? [] : process.stdin.isTTY && findProgram('sudo') ? ['sudo'] : undefined;
  if (!findProgram('apt-get') || !sudo) {
    stop(
      'The browser tests need Chromium or Chrome. Install one of them, set CHROMIUM to its program, or let ' +
        '`npx playwright install chromium` fetch one for the tests alone.',
    );
  }
  console.log('Installing Chromium...');
  // Another installation may hold the package manager's lock. `install` waits for it, `update` has to be repeated.
  const patience = 120;
  const apt = [...sudo, 'apt-get', '-qq', '-o', 'Dpkg::Use-Pty=0', '-o', `DPkg::Lock::Timeout=${patience}`].join(' ');
  run(`for second in $(seq 0 5 ${patience}); do ${apt} update && exit; sleep 5; done; exit 1`, { shell: true });
  run(`${apt} install -y --no-install-recommends chromium`, { shell: true });
}

function run(command, options) {
  const { status } = spawnSync(command, { stdio: 'inherit', ...options });
  if (status !== 0) stop(`This failed: ${command}`);
}

function stop(message) {
  console.error(message);
  process.exit(1);
}

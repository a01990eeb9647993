// Installs what the other npm scripts need: the packages, and with the argument `chromium` a browser for the tests.
// Runs on the machine's own Node and before any package is there. Everything after it runs on the packages' newer Node.
import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';

process.chdir(join(import.meta.dirname, '..'));

if (packagesAreOld()) {
  console.log('Installing the packages...');
  // Through a shell, since npm is a script of its own on Windows. Quiet about the machine's older Node.
  run('npm ci --no-audit --no-fund --loglevel=error', { shell: true });
}
if (process.argv.includes('chromium') && !findChromium()) installChromium();

function packagesAreOld() {
  const installed = 'node_modules/.package-lock.json';
  return !existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs;
}

/** The same places as in playwright.config.ts: the setting, then the PATH. */
function findChromium() {
  if (process.env.CHROMIUM) {
    if (isProgram(process.env.CHROMIUM)) return true;
    stop(`CHROMIUM is set to ${process.env.CHROMIUM}, which is not a program.`);
  }
  return onPath('chromium');
}

function installChromium() {
  const root = process.getuid?.() === 0;
  // A password can only be asked for where somebody sits.
  const sudo = root ? [] : process.stdin.isTTY && onPath('sudo') ? ['sudo'] : undefined;
  if (!onPath('apt-get') || !sudo) {
    stop('The browser tests need Chromium. Install it, or set CHROMIUM to the program of a Chromium or Chrome.');
  }
  console.log('Installing Chromium...');
  const apt = [...sudo, 'apt-get', '-qq', '-o', 'Dpkg::Use-Pty=0'];
  run([...apt, 'update'].join(' '), { shell: true });
  run([...apt, 'install', '-y', '--no-install-recommends', 'chromium'].join(' '), { shell: true });
}

function onPath(name) {
  return (process.env.PATH ?? '').split(delimiter).some(folder => isProgram(join(folder, name)));
}

function isProgram(path) {
  try {
    accessSync(path, constants.X_OK);
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

function run(command, options) {
  const { status } = spawnSync(command, { stdio: 'inherit', ...options });
  if (status !== 0) stop(`This failed: ${command}`);
}

function stop(message) {
  console.error(message);
  process.exit(1);
}

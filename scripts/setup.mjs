// Brings a fresh machine to the point where the rest can run. Plain JavaScript without packages:
// it is the one thing here that the machine's own Node (20.19 or newer) executes.
import {spawn, spawnSync} from 'node:child_process';
import {existsSync, lstatSync, readFileSync, unlinkSync} from 'node:fs';
import {delimiter, dirname, join} from 'node:path';
import {fileURLToPath} from 'node:url';

export const ROOT = join(dirname(fileURLToPath(import.meta.url)), '..');

const IN_TERMINAL = {cwd: ROOT, stdio: 'inherit', shell: process.platform === 'win32'};

/** Runs a command in the repository, its output in the terminal; gives its exit code. */
function run(command, args, options = {}) {
  const result = spawnSync(command, args, {...IN_TERMINAL, ...options});
  return result.status ?? 1;
}

function readLock(path) {
  const file = join(ROOT, path);
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {};
}

/** True when what is installed is what package-lock.json asks for. */
function packagesAreCurrent() {
  const installed = readLock('node_modules/.package-lock.json');
  return Object.entries(readLock('package-lock.json')).every(
    ([path, wanted]) => path === '' || wanted.optional || installed[path]?.version === wanted.version,
  );
}

export function ensurePackages() {
  if (packagesAreCurrent()) return;
  // The installer would empty the folder behind a link, and with it the checkout that it belongs to.
  const folder = join(ROOT, 'node_modules');
  if (lstatSync(folder, {throwIfNoEntry: false})?.isSymbolicLink()) unlinkSync(folder);
  console.log('Installing packages (about a minute, the first time only) …');
  const code = run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
  if (code !== 0) {
    console.error('The packages could not be installed. Is the network there?');
    process.exit(code);
  }
}

// The first has no windows to draw, and runs the walks at half the cost.
const BROWSER_NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome-stable',
  'google-chrome',
  'chrome',
];
const MAC_CHROME = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

/** The machine's Chromium: the setting CHROMIUM_PATH, else the first one found. */
export function findBrowser() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  const folders = (process.env.PATH ?? '').split(delimiter);
  const found = BROWSER_NAMES.flatMap(name => folders.map(folder => join(folder, name))).find(existsSync);
  return found ?? (existsSync(MAC_CHROME) ? MAC_CHROME : undefined);
}

/** Lets the system's package manager install something, where this user may. */
function installPackages(what, ...names) {
  const isRoot = process.getuid?.() === 0;
  if (!isRoot || spawnSync('apt-get', ['--version']).status !== 0) return;
  console.log(`Installing ${what} for the browser tests …`);
  const env = {...process.env, DEBIAN_FRONTEND: 'noninteractive'};
  run('apt-get', ['update', '-qq'], {env, stdio: 'ignore'});
  run('apt-get', ['install', '-y', '-qq', ...names], {env, stdio: ['ignore', 'ignore', 'inherit']});
}

/** Finds Chromium, or installs it. Without it no walk can be made. */
export function ensureBrowser() {
  if (!findBrowser()) installPackages('Chromium', 'chromium-headless-shell', 'fonts-noto-cjk');
  if (findBrowser()) return;
  console.error('Chromium is missing. Install it, or name it in CHROMIUM_PATH.');
  process.exit(1);
}

const FIREFOXES = ['firefox-esr', 'firefox'];
const WEBKIT_TOOLS = ['WebKitWebDriver', 'Xvfb', 'xdotool'];

const findProgram = name =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map(folder => join(folder, name))
    .find(existsSync);

/** The machine's Firefox: the setting FIREFOX_PATH, else the first one found. */
export const findFirefox = () => process.env.FIREFOX_PATH || FIREFOXES.map(findProgram).find(Boolean);

/** Whether WebKit can be driven here: by its own driver, on a screen that nobody sees. */
export const hasWebKit = () => WEBKIT_TOOLS.every(findProgram);

/** Installs the two other engines where that can be done. A walk whose engine is missing is skipped. */
export function ensureOtherBrowsers() {
  if (!findFirefox()) installPackages('Firefox', 'firefox-esr');
  if (!hasWebKit()) installPackages('WebKit', 'webkit2gtk-driver', 'xvfb', 'xdotool');
}

/** Goes on with a TypeScript file of scripts/ under the Node that came with the packages. */
export function continueWith(script, ...args) {
  const bin = join(ROOT, 'node_modules', '.bin');
  const child = spawn('node', [join('scripts', script), ...args], {
    ...IN_TERMINAL,
    env: {...process.env, PATH: `${bin}${delimiter}${process.env.PATH}`},
  });
  // Whoever ends this process means the one that does the work; it would keep its ports.
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
  child.on('exit', code => process.exit(code ?? 1));
}

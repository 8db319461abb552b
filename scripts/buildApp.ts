import {spawn} from 'node:child_process';
import {createHash} from 'node:crypto';
import {existsSync, readFileSync, readdirSync, statSync, writeFileSync} from 'node:fs';
import {join} from 'node:path';
import {joinScripts, preloadPages, SCRIPTS, shortenNames} from './firstLoad.ts';
import {keepModuleNames} from './moduleNames.ts';

const ROOT = join(import.meta.dirname, '..');

/** What the bundler is told for each build. The names are written out in the source, so the bundle holds the values. */
const BUILDS = {
  phone: {
    folder: 'dist/phone',
    platform: 'web',
    settings: {
      EXPO_PUBLIC_APP_FORM: 'phone',
      EXPO_PUBLIC_APP_ENV: 'local',
    },
  },
  web: {
    folder: 'dist/web',
    platform: 'web',
    settings: {
      EXPO_PUBLIC_APP_FORM: 'web',
      EXPO_PUBLIC_APP_ENV: 'local',
    },
  },
  gallery: {
    folder: 'dist/gallery',
    platform: 'web',
    settings: {
      EXPO_PUBLIC_APP_FORM: 'phone',
      EXPO_PUBLIC_APP_ENV: 'local',
      EXPO_PUBLIC_GALLERY: 'true',
    },
  },
  android: {folder: 'dist/android', platform: 'android', settings: {}},
} as const;

export type BuildName = keyof typeof BUILDS;

/** For trying a change: ready several times sooner, but larger and slower than what is shipped. */
const IS_QUICK = Boolean(process.env.QUICK_BUILD);

// Takes back what .env.production switches on.
const NO_TREE_SHAKING = {EXPO_UNSTABLE_METRO_OPTIMIZE_GRAPH: '0', EXPO_UNSTABLE_TREE_SHAKING: '0'};

const BUNDLER = {
  ...(IS_QUICK && NO_TREE_SHAKING),
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  CI: '1',
  FORCE_COLOR: '0',
};

const SOURCES = [
  'src',
  'assets',
  'public',
  'index.ts',
  'app.config.ts',
  '.env.production',
  'babel.config.cjs',
  'metro.config.cjs',
  'scripts/firstLoad.ts',
  'scripts/moduleNames.ts',
  'package.json',
  'package-lock.json',
];

function hashSources(): string {
  const hash = createHash('sha1');
  const add = (path: string): void => {
    const full = join(ROOT, path);
    if (statSync(full).isDirectory()) {
      for (const entry of readdirSync(full).toSorted()) add(join(path, entry));
    } else if (!/\.test\.tsx?$/.test(path)) hash.update(path).update(readFileSync(full));
  };
  SOURCES.forEach(add);
  return hash.digest('hex');
}

/** Builds one form of the app, unless its folder already holds what the sources give. */
export async function buildApp(
  name: BuildName,
  options: {quiet?: boolean; folder?: string} = {},
): Promise<string> {
  const build = BUILDS[name];
  const folder = join(ROOT, options.folder ?? build.folder);
  const stamp = join(folder, '.sources');
  const sources = hashSources() + JSON.stringify([publicSettings(), IS_QUICK]);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return folder;

  const output: string[] = [];
  const child = spawn(
    'expo',
    [
      'export',
      '--platform',
      build.platform,
      '--output-dir',
      folder,
      ...mapsFor(build.platform),
      ...workerLimit(),
    ],
    {
      cwd: ROOT,
      // Settings of the caller's own environment go before ours: an address can be replaced for one build.
      env: {...build.settings, ...process.env, ...BUNDLER},
      stdio: ['ignore', options.quiet ? 'pipe' : 'inherit', options.quiet ? 'pipe' : 'inherit'],
    },
  );
  child.stdout?.on('data', chunk => output.push(String(chunk)));
  child.stderr?.on('data', chunk => output.push(String(chunk)));
  const code = await new Promise(resolve => child.on('close', resolve));
  if (code !== 0) throw new Error(`The ${name} build failed.\n${output.join('')}`);
  if (build.platform === 'web') {
    keepModuleNames(folder, SCRIPTS);
    joinScripts(folder);
    shortenNames(folder);
    preloadPages(folder);
  }
  writeFileSync(stamp, sources);
  return folder;
}

/** They name the modules, see `keepModuleNames`. */
const mapsFor = (platform: string) => (platform === 'web' ? ['--source-maps', 'external'] : []);

/** For a machine that has other work beside the build. */
const workerLimit = () => (process.env.BUILD_WORKERS ? ['--max-workers', process.env.BUILD_WORKERS] : []);

function publicSettings(): Record<string, string | undefined> {
  return Object.fromEntries(Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_')));
}

if (import.meta.main) {
  const name = process.argv[2] ?? 'phone';
  if (!(name in BUILDS)) {
    console.error(`Unknown build "${name}". There are: ${Object.keys(BUILDS).join(', ')}.`);
    process.exit(2);
  }
  console.log(await buildApp(name as BuildName));
}

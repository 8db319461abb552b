// Reads what is shipped to browsers and names the public pages whose scripts have grown beyond what a visitor on a
// phone should wait for: node scripts/checkFirstLoad.ts dist/web
import {existsSync, readFileSync, writeFileSync} from 'node:fs';
import {join} from 'node:path';
import {brotliCompressSync} from 'node:zlib';
import {readFirstFiles} from './firstLoad.ts';
import {MODULE_NAMES, numberOf} from './moduleNames.ts';

/** Bytes of script as they travel. The whole pages have their aims in bench/firstLoad.ts. */
const MOST_BYTES: Readonly<Record<string, number>> = {
  '/sharing': 280_000,
  '/sharing-file': 229_000,
  '/login': 192_000,
  '/login-form': 204_000,
  '/privacy': 221_000,
  '/download': 189_000,
};
const NAMED = 12;

const site = join(import.meta.dirname, '..', process.argv[2] ?? 'dist/web');
const names = JSON.parse(readFileSync(site + MODULE_NAMES, 'utf8')) as Record<string, string>;
const known = new Map<string, {packed: number; modules: Map<string, number>}>();

function readScript(file: string) {
  const text = readFileSync(join(site, file), 'utf8');
  const modules = new Map<string, number>();
  for (const module of text.split(/^(?=__d\()/m)) {
    const id = numberOf(module);
    if (id) modules.set(names[id] ?? id, module.length);
  }
  return {packed: brotliCompressSync(text).length, modules};
}

function scriptOf(file: string) {
  const script = known.get(file) ?? readScript(file);
  known.set(file, script);
  return script;
}

/** The modules of the last site that passed, so that a failure can name what is new. */
const lastPath = `${site}.firstLoad.json`;
const last = existsSync(lastPath)
  ? (JSON.parse(readFileSync(lastPath, 'utf8')) as Record<string, string[]>)
  : {};
const now: Record<string, string[]> = {};

const {first, pages} = readFirstFiles(site);
let isFailed = false;
for (const [path, most] of Object.entries(MOST_BYTES)) {
  const scripts = [...first, ...(pages[path] ?? [])].map(scriptOf);
  const bytes = scripts.reduce((sum, {packed}) => sum + packed, 0);
  const modules = new Map(scripts.flatMap(script => [...script.modules]));
  now[path] = [...modules.keys()];
  console.log(`${path}: ${bytes} bytes of script, at most ${most}`);
  if (bytes <= most) continue;
  isFailed = true;
  const before = new Set(last[path]);
  const added = [...modules].filter(([name]) => !before.has(name));
  console.error(before.size > 0 ? `${path} has got:` : `The largest of what ${path} loads:`);
  for (const [name, size] of added.toSorted((one, other) => other[1] - one[1]).slice(0, NAMED))
    console.error(`  ${name} (${size})`);
}
if (!isFailed) writeFileSync(lastPath, JSON.stringify(now));
process.exit(isFailed ? 1 : 0);

import {globSync, readFileSync} from 'node:fs';
import {dirname, join, relative, sep} from 'node:path';

/** The folders of `src/` from the ground up, and those of `state/`. Each may use those before it. */
const ORDER = `
  device core api ui navigation onetalk
  state/freshness state/lists state/credits state/chat state/workspace state/customers state/email state/sharing
  state/login state/org state/destinations
  markdown messages reports
  auth credits org sharing pages files customers email settings chat inquiries
  app web around gallery testing`
  .trim()
  .split(/\s+/);

const SOURCES = join(import.meta.dirname, '../src');
const IMPORT = /(?:from|import|require\(|import\(|jest\.\w+\()\s*'((?:@\/|\.)[^']*)'/g;

/** The entries at the root of `src/` offer everything, so they stand above every folder but the tests' own. */
const ENTRIES = 'the entries of src';
ORDER.splice(ORDER.indexOf('testing'), 0, ENTRIES);

function folderOf(path: string): string {
  const [first = '', ...rest] = path.split(sep);
  if (first === 'state') return `state/${rest[0]}`;
  return rest.length > 0 || ORDER.includes(first) ? first : ENTRIES;
}

function faultsOf(file: string): string[] {
  const folder = folderOf(file);
  if (!ORDER.includes(folder)) return [`src/${file}: the folder "${folder}" has no place in the order`];
  const isTest = /\.test\.tsx?$/.test(file);
  return [...readFileSync(join(SOURCES, file), 'utf8').matchAll(IMPORT)].flatMap(([, name = '']) => {
    const target = name.startsWith('@/')
      ? join(name.slice(2))
      : relative(SOURCES, join(SOURCES, dirname(file), name));
    if (target.startsWith('..')) return [];
    const used = folderOf(target);
    const isAllowed =
      ORDER.indexOf(used) <= ORDER.indexOf(folder) ||
      (isTest && ['testing', 'around', ENTRIES].includes(used));
    return isAllowed ? [] : [`src/${file}: "${folder}" must not use "${used}" (${name})`];
  });
}

const faults = globSync('**/*.{ts,tsx}', {cwd: SOURCES}).flatMap(faultsOf);
for (const fault of faults) console.error(fault);
process.exit(faults.length > 0 ? 1 : 0);

import {globSync, readFileSync} from 'node:fs';
import {join} from 'node:path';

/**
 * Some of what `src/` exports serves no screen: it is there for code around the app, which takes it from the entries at
 * the root of `src/`. The comment of each such export says so, as it does where one is for a package to call. Whatever
 * else nobody uses is a leftover, and is named here.
 */
const MARK = /for code around the app|called by a package/i;

const SOURCES = join(import.meta.dirname, '../src');
const EXPORT = /(\/\*\*(?:(?!\*\/)[^])*\*\/\n)?^export (?:async )?(?:const|function\*?|class|enum) (\w+)/gm;
const COMMENT = /\/\*[^]*?\*\/|^\s*\/\/.*$/gm;

const timesNamed = new Map<string, number>();
/** Where each name is exported. Both halves of a pair export the same ones. */
const exporters = new Map<string, string[]>();
for (const file of globSync(['*/**/*.{ts,tsx}', '../index.ts'], {cwd: SOURCES})) {
  if (/\.test\.tsx?$|^testing\b/.test(file)) continue;
  const text = readFileSync(join(SOURCES, file), 'utf8');
  for (const word of text.replace(COMMENT, '').match(/\w+/g) ?? [])
    timesNamed.set(word, (timesNamed.get(word) ?? 0) + 1);
  for (const [, comment = '', name = ''] of text.matchAll(EXPORT))
    if (!MARK.test(comment)) exporters.set(name, [...(exporters.get(name) ?? []), file]);
}

const leftovers = [...exporters].filter(([name, files]) => timesNamed.get(name) === files.length);
for (const [name, files] of leftovers)
  console.error(`src/${files.join(', src/')}: nothing uses "${name}", and no comment says who else does`);
process.exit(leftovers.length > 0 ? 1 : 0);

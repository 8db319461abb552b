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

/** Both halves of a pair count as one file. */
const moduleOf = (file: string) => file.replace(/(\.web)?\.tsx?$/, '');

const texts = globSync(['*/**/*.{ts,tsx}', '../index.ts'], {cwd: SOURCES})
  .filter(file => !/\.test\.tsx?$|^testing\b/.test(file))
  .map(file => ({file, text: readFileSync(join(SOURCES, file), 'utf8')}));

const users = new Map<string, Set<string>>();
const timesIn = new Map<string, number>();
for (const {file, text} of texts) {
  for (const word of text.replace(COMMENT, '').match(/[\w$]+/g) ?? []) {
    users.set(word, (users.get(word) ?? new Set()).add(moduleOf(file)));
    const place = `${file} ${word}`;
    timesIn.set(place, (timesIn.get(place) ?? 0) + 1);
  }
}

const leftovers = texts.flatMap(({file, text}) =>
  [...text.matchAll(EXPORT)]
    .filter(([, comment = '', name = '']) => !MARK.test(comment) && users.get(name)?.size === 1)
    .filter(([, , name]) => timesIn.get(`${file} ${name}`) === 1)
    .map(([, , name]) => `src/${file}: nothing uses "${name}"`),
);
for (const leftover of leftovers) console.error(leftover);
process.exit(leftovers.length > 0 ? 1 : 0);

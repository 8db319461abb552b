import {existsSync, globSync, readFileSync} from 'node:fs';
import {dirname, join} from 'node:path';

/**
 * Some of what `src/` exports serves no screen: it is there for code around the app, which takes it from the entries at
 * the root of `src/`. The comment of each such export says so, as it does where one is for a package to call. Whatever
 * else nobody uses is a leftover, and is named here, as is what no entry offers in spite of its comment.
 */
const FOR_OTHERS = /for code around the app/i;
const FOR_PACKAGE = /called by a package/i;

const SOURCES = join(import.meta.dirname, '../src');
const EXPORT = /(\/\*\*(?:(?!\*\/)[^])*\*\/\n)?^export (?:async )?(?:const|function\*?|class|enum) (\w+)/gm;
const PASSED_ON = /^export (?:\*|\{([^}]*)\}) from '([^']+)'/gm;
const COMMENT = /\/\*[^]*?\*\/|^\s*\/\/.*$/gm;

function report(fault: string) {
  console.error(fault);
  process.exitCode = 1;
}

function pathOf(name: string, from: string): string | undefined {
  const path = name.startsWith('@/') ? join(SOURCES, name.slice(2)) : join(dirname(from), name);
  return ['.ts', '.tsx', '/index.ts'].map(ending => path + ending).find(existsSync);
}

/** What an import of everything from a file gives. */
function namesFrom(file: string | undefined): string[] {
  if (!file) return [];
  const text = readFileSync(file, 'utf8');
  return [
    ...[...text.matchAll(EXPORT)].map(([, , name = '']) => name),
    ...[...text.matchAll(PASSED_ON)].flatMap(([, names, source = '']) =>
      names === undefined ? namesFrom(pathOf(source, file)) : (names.match(/\w+/g) ?? []),
    ),
  ];
}

const offered = new Set(globSync('*.ts', {cwd: SOURCES}).flatMap(file => namesFrom(join(SOURCES, file))));
const timesNamed = new Map<string, number>();
/** Where each name is exported. Both halves of a pair export the same ones. */
const exporters = new Map<string, string[]>();
for (const file of globSync(['*/**/*.{ts,tsx}', '../index.ts'], {cwd: SOURCES})) {
  if (/\.test\.tsx?$|^testing\b/.test(file)) continue;
  const text = readFileSync(join(SOURCES, file), 'utf8');
  for (const word of text.replace(COMMENT, '').match(/\w+/g) ?? [])
    timesNamed.set(word, (timesNamed.get(word) ?? 0) + 1);
  for (const [, comment = '', name = ''] of text.matchAll(EXPORT)) {
    if (FOR_OTHERS.test(comment)) {
      if (!offered.has(name)) report(`src/${file}: no entry offers "${name}" to the code around the app`);
    } else if (!FOR_PACKAGE.test(comment)) exporters.set(name, [...(exporters.get(name) ?? []), file]);
  }
}

for (const [name, files] of exporters)
  if (timesNamed.get(name) === files.length)
    report(`src/${files.join(', src/')}: nothing uses "${name}", and no comment says who else does`);

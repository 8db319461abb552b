import {spawnSync} from 'node:child_process';
import {existsSync, globSync, mkdirSync, writeFileSync} from 'node:fs';
import {join} from 'node:path';

/**
 * `dialog.ts` and `dialog.web.ts` stand for each other, and the compiler reads callers beside the first alone. So it is
 * asked here whether each browser half offers all that its other half does. The files' names tell which are a pair.
 */
const ROOT = join(import.meta.dirname, '..');
const FOLDER = join(ROOT, 'dist/pairs');

const pairs = globSync('src/**/*.web.{ts,tsx}', {cwd: ROOT})
  .map(file => file.replace(/\.web\.tsx?$/, ''))
  // Some browser halves are made of several files.
  .filter(name => existsSync(join(ROOT, `${name}.ts`)) || existsSync(join(ROOT, `${name}.tsx`)))
  .map(name => `  Pair<typeof import('../../${name}'), typeof import('../../${name}.web')>,`);

mkdirSync(FOLDER, {recursive: true});
writeFileSync(
  join(FOLDER, 'pairs.ts'),
  `type Pair<Phone, _Web extends Phone> = Phone;\nexport type Pairs = [\n${pairs.join('\n')}\n];\n`,
);
writeFileSync(
  join(FOLDER, 'tsconfig.json'),
  JSON.stringify({extends: '../../tsconfig.json', include: ['pairs.ts']}),
);
process.exit(spawnSync('tsc', ['--noEmit', '-p', FOLDER], {stdio: 'inherit'}).status ?? 1);

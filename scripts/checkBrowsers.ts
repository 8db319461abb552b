// Reads what is shipped to browsers and names what the oldest of them (the list in package.json) lack:
// node scripts/checkBrowsers.ts dist/web
import {globSync, readFileSync} from 'node:fs';
import {join, relative} from 'node:path';
import data from '@mdn/browser-compat-data' with {type: 'json'};
import {parse, type AnyNode} from 'acorn';
import {ancestor} from 'acorn-walk';
import browserslist from 'browserslist';

const ROOT = join(import.meta.dirname, '..');

/** How the data on browsers names those of the list. */
const BROWSERS: Readonly<Record<string, 'chrome' | 'edge' | 'firefox' | 'safari' | 'safari_ios'>> = {
  chrome: 'chrome',
  edge: 'edge',
  firefox: 'firefox',
  safari: 'safari',
  ios_saf: 'safari_ios',
};

function oldestBrowsers(): Map<keyof typeof data.browsers, number> {
  const oldest = new Map<keyof typeof data.browsers, number>();
  for (const entry of browserslist(undefined, {path: ROOT})) {
    const [name = '', version = ''] = entry.split(' ');
    const browser = BROWSERS[name];
    // "15.2-15.3" begins with the older one; a preview ("TP") is no old browser.
    const number = Number.parseFloat(version);
    if (browser && !Number.isNaN(number))
      oldest.set(browser, Math.min(number, oldest.get(browser) ?? Number.POSITIVE_INFINITY));
  }
  return oldest;
}

const OLDEST = oldestBrowsers();

interface Support {
  version_added: string | false;
  version_removed?: string;
  flags?: unknown;
  prefix?: string;
  alternative_name?: string;
}
interface Feature {
  __compat?: {support: Partial<Record<string, Support | Support[]>>; status?: {deprecated: boolean}};
}
type Features = Readonly<Record<string, Feature>>;

function isEverywhere(feature: Feature): boolean {
  const {support, status} = feature.__compat ?? {};
  // What browsers are giving up is asked for by libraries alone, which know that it may be gone.
  if (!support || status?.deprecated) return true;
  return [...OLDEST].every(([browser, oldest]) =>
    [support[browser] ?? []]
      .flat()
      .some(({version_added, version_removed, flags, prefix, alternative_name}) => {
        if (!version_added || version_removed || flags || prefix || alternative_name) return false;
        return version_added === 'preview'
          ? false
          : Number.parseFloat(version_added.replace('≤', '')) <= oldest;
      }),
  );
}

type Owners = Readonly<Record<string, Feature & Features>>;
const builtins = data.javascript.builtins as unknown as Owners;
/** "structuredClone" has no members, "URL" has some. */
const globals: Owners = {...builtins, ...(data.api as unknown as Owners)};

const missingGlobals = new Set(Object.keys(globals).filter(name => !isEverywhere(globals[name]!)));
/** "Object.groupBy", "URL.canParse". */
const missingStatics = new Set<string>();
/** Their methods are called "map", "use" or "take", as anybody's are. */
const OWNERS_OF_PLAIN_NAMES = new Set([
  'Iterator',
  'AsyncIterator',
  'DisposableStack',
  'AsyncDisposableStack',
]);
/** "toSorted": methods of the language's own values. The page's interfaces share their names with too much else. */
const missingMethods = new Set<string>();
const presentMethods = new Set<string>();

const isOwnStatic = (owner: string, name: string) => {
  const constructor = (globalThis as unknown as Record<string, unknown>)[owner];
  return typeof constructor === 'function' && name in constructor;
};
for (const [owner, members] of Object.entries(globals)) {
  for (const [key, feature] of Object.entries(members)) {
    if (key === '__compat') continue;
    const name = key.replace(/_static$/, '');
    const isPresent = isEverywhere(feature) && !missingGlobals.has(owner);
    if (key !== name || isOwnStatic(owner, name)) {
      if (!isPresent) missingStatics.add(`${owner}.${name}`);
    } else if (owner in builtins && !OWNERS_OF_PLAIN_NAMES.has(owner))
      (isPresent ? presentMethods : missingMethods).add(name);
    else if (isPresent) presentMethods.add(name);
  }
}
// A name that something else offers everywhere tells nothing about the object at hand.
for (const name of presentMethods) missingMethods.delete(name);

const REGEXP_NEWS: readonly [RegExp, string][] = [
  [/\(\?<[=!]/, 'lookbehind'],
  [/\(\?[ims-]+:/, 'modifiers'],
];

interface Fault {
  at: number;
  what: string;
}

const isFunction = ({type}: AnyNode) => /Function/.test(type);

/** Whether the code around asks first: `typeof name`, `'name' in object`, or a look at the member without a call. */
function isGuarded(code: string, name: string, ancestors: readonly AnyNode[]): boolean {
  const around = ancestors.filter(isFunction).at(-2) ?? ancestors[0]!;
  const text = code.slice(around.start, around.end);
  const asked = new RegExp(
    `typeof [\\w$.]*\\b${name}\\b|["'\`]${name}["'\`] ?in\\b|\\b${name}\\b\\s*(?:\\?\\.|&&|\\|\\||\\?\\?|\\?[^.]|[!=]==?|\\))`,
  );
  return asked.test(text);
}

function faultsOf(code: string): Fault[] {
  const faults: Fault[] = [];
  // What this grammar does not know ends the whole file in the oldest browsers, with an error that names the place.
  const program = parse(code, {ecmaVersion: 2022, sourceType: 'script'});
  const add = (node: AnyNode, what: string, name: string, ancestors: AnyNode[]) => {
    if (!isGuarded(code, name, ancestors)) faults.push({at: node.start, what});
  };
  ancestor(program, {
    StaticBlock: node => void faults.push({at: node.start, what: 'a static block of a class'}),
    Literal(node) {
      if (!node.regex) return;
      const {pattern, flags} = node.regex;
      const news =
        REGEXP_NEWS.find(([sign]) => sign.test(pattern))?.[1] ?? (flags.includes('v') && 'the flag v');
      if (news) faults.push({at: node.start, what: `${news} in a regular expression`});
    },
    CallExpression(node, _state, ancestors) {
      const {callee, optional} = node;
      if (optional) return;
      if (callee.type === 'Identifier' && missingGlobals.has(callee.name))
        add(node, `${callee.name}()`, callee.name, ancestors);
      if (callee.type !== 'MemberExpression' || callee.optional || callee.property.type !== 'Identifier')
        return;
      const {name} = callee.property;
      const owner = callee.object.type === 'Identifier' ? callee.object.name : '';
      if (missingStatics.has(`${owner}.${name}`)) add(node, `${owner}.${name}()`, name, ancestors);
      else if (missingMethods.has(name)) add(node, `.${name}()`, name, ancestors);
    },
    NewExpression(node, _state, ancestors) {
      const {callee} = node;
      if (callee.type === 'Identifier' && missingGlobals.has(callee.name))
        add(node, `new ${callee.name}()`, callee.name, ancestors);
    },
  });
  return faults;
}

const folder = join(ROOT, process.argv[2] ?? 'dist/web');
const files = globSync('**/*.js', {cwd: folder});
let count = 0;
for (const file of files) {
  const path = join(folder, file);
  const code = readFileSync(path, 'utf8');
  try {
    for (const {at, what} of faultsOf(code)) {
      count += 1;
      const around = code.slice(Math.max(0, at - 60), at + 60).replace(/\s+/g, ' ');
      console.error(`${relative(ROOT, path)}: ${what} is missing in the oldest browsers: … ${around} …`);
    }
  } catch (failure) {
    count += 1;
    console.error(`${relative(ROOT, path)}: ${String(failure)}`);
  }
}
console.log(`${files.length} scripts read, ${count} faults`);
process.exit(count > 0 || files.length === 0 ? 1 : 0);

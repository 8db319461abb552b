import {createHash} from 'node:crypto';
import {readdirSync, readFileSync, renameSync, rmSync, writeFileSync} from 'node:fs';
import {join} from 'node:path';
import {AUTH_CONFIG, NAVIGATION_ROUTES} from '../src/core/constants.ts';

export const SCRIPTS = '/_expo/static/js/web/';

/** The pages that anybody may read. Those of the legal texts are named by the route table alone. */
const OPEN_PATHS: string[] = [
  ...AUTH_CONFIG.publicRoutes,
  NAVIGATION_ROUTES.PAID_AGGREMENT,
  NAVIGATION_ROUTES.COMPLAINT_GUIDELINES,
];

/** Where people come from elsewhere, and wait. */
const ENTRANCES: readonly string[] = [
  NAVIGATION_ROUTES.SHARING,
  NAVIGATION_ROUTES.SHARING_FILE,
  NAVIGATION_ROUTES.LOGIN,
  NAVIGATION_ROUTES.LOGIN_FORM,
  NAVIGATION_ROUTES.PRIVACY,
];

/** What one more file costs whoever loads it, in bytes of script that he would not have needed. */
const REQUEST_COST = 8000;

/** The bundler's lists of the files that a later part of the app needs, each by the part's number. */
const LISTS = /"paths":(\{[^}]*\})/g;

const hashOf = (text: string) => createHash('md5').update(text).digest('hex');

interface Group {
  names: string[];
  size: number;
  /** The lists that name it. */
  users: Set<number>;
  /** The entrances that need it. */
  entrances: string;
}

/** The bytes that joining two groups spares all parts together. An entrance gets nothing that it doesn't need. */
function gainOf(a: Group, b: Group): number {
  if (a.entrances !== b.entrances) return 0;
  const shared = [...a.users].filter(user => b.users.has(user)).length;
  return shared * REQUEST_COST - (b.users.size - shared) * a.size - (a.users.size - shared) * b.size;
}

/** Joins what is mostly used together, the best pair first. */
function joinGroups(groups: Group[]): Group[] {
  for (;;) {
    let best = {gain: 0, a: -1, b: -1};
    groups.forEach((group, a) => {
      for (let b = a + 1; b < groups.length; b++) {
        const gain = gainOf(group, groups[b]!);
        if (gain > best.gain) best = {gain, a, b};
      }
    });
    if (!best.gain) return groups;
    const [a, b] = [groups[best.a]!, groups[best.b]!];
    const joined = {
      names: [...a.names, ...b.names],
      size: a.size + b.size,
      users: new Set([...a.users, ...b.users]),
      entrances: a.entrances,
    };
    groups = [...groups.filter(group => group !== a && group !== b), joined];
  }
}

/** The bundler makes a file of whatever two parts share, be it a line: this makes fewer and larger ones. */
export function joinScripts(site: string): void {
  const folder = join(site, SCRIPTS);
  const texts = new Map(
    readdirSync(folder)
      .toSorted()
      .map(name => [name, readFileSync(join(folder, name), 'utf8')]),
  );
  const lists = [...texts.values()].flatMap(text =>
    [...text.matchAll(LISTS)].flatMap(([, json]) =>
      Object.values(JSON.parse(json!) as Record<string, string[] | string>),
    ),
  );
  const pages = findFirstFiles([...texts.values()].join('\n'))?.pages ?? {};
  const groups = [...texts].flatMap(([name, text]): Group[] => {
    const users = lists.flatMap((list, user) => (list.includes(SCRIPTS + name) ? [user] : []));
    // One that names others gets another name below, and a worker's stands alone.
    const isFixed = text.includes('"paths":') || users.some(user => typeof lists[user] === 'string');
    if (isFixed || users.length === 0) return [];
    const entrances = ENTRANCES.filter(path => pages[path]?.includes(SCRIPTS + name)).join();
    return [{names: [name], size: text.length, users: new Set(users), entrances}];
  });

  const renamed = new Map<string, string>();
  for (const {names} of joinGroups(groups)) {
    if (names.length === 1) continue;
    const text = names.map(name => texts.get(name)).join('\n');
    const joined = `joined-${hashOf(text)}.js`;
    writeFileSync(join(folder, joined), text);
    for (const name of names) {
      renamed.set(name, joined);
      rmSync(join(folder, name));
      texts.delete(name);
    }
  }

  // Browsers keep a script for good by its name, and these change with the names in them.
  const state = [...renamed.values()].join();
  const naming = [...texts].filter(([, text]) => text.includes('"paths":'));
  for (const [name] of naming)
    renamed.set(
      name,
      name.replace(/[0-9a-f]{32}/, old => hashOf(old + state)),
    );
  const rename = (text: string) =>
    text.replace(/(?<=\/_expo\/static\/js\/web\/)[^"]+/g, name => renamed.get(name) ?? name);
  for (const [name, text] of naming) {
    rmSync(join(folder, name));
    const lists = (_: string, json: string) =>
      `"paths":${JSON.stringify(JSON.parse(rename(json)), (_key, value: unknown) =>
        Array.isArray(value) ? [...new Set(value)] : value,
      )}`;
    writeFileSync(join(folder, renamed.get(name)!), text.replace(LISTS, lists));
  }
  const page = join(site, 'index.html');
  writeFileSync(page, rename(readFileSync(page, 'utf8')));
}

/** Enough of a hash to tell any two scripts apart. */
const shortName = (name: string) => name.replace(/([0-9a-f]{12})[0-9a-f]{20}(?=\.js$)/, '$1');

/** The first scripts name nearly all others, and nothing packs the digits of a hash. */
export function shortenNames(site: string): void {
  const folder = join(site, SCRIPTS);
  const shorten = (file: string) =>
    writeFileSync(
      file,
      readFileSync(file, 'utf8').replace(/(?<=\/_expo\/static\/js\/web\/)[^"]+/g, shortName),
    );
  for (const name of readdirSync(folder)) {
    renameSync(join(folder, name), join(folder, shortName(name)));
    shorten(join(folder, shortName(name)));
  }
  shorten(join(site, 'index.html'));
}

interface FirstFiles {
  /** By their paths. */
  pages: Record<string, string[]>;
  /** What a user needs besides, whatever his page. */
  user: string[];
}

/** A module's own list of what it loads later, and the numbers by which its text names each part. */
function partsOf(module: string): (number: string) => string[] {
  const numbers = module.match(/,\d+,(\{"0":\d+.*\})\);$/)?.[1];
  if (!numbers) return () => [];
  const modules = JSON.parse(numbers) as Record<string, number> & {paths?: Record<string, string[]>};
  return number => modules.paths?.[modules[number]!] ?? [];
}

const LATER_PART = /\(d\[(\d+)\],d\.paths\)/g;

/** Reads out of the bundle which files each page needs beside the first script. */
function findFirstFiles(bundle: string): FirstFiles | undefined {
  const modules = bundle.split('\n').filter(line => line.includes('d.paths'));
  const table = modules.find(module => module.includes("'SHARING_FILE',"));
  const host = modules.find(module => /\)\.UserArea\b/.test(module));
  if (!table || !host) return undefined;
  const filesIn = (text: string, module: string) => {
    const parts = partsOf(module);
    return [...new Set([...text.matchAll(LATER_PART)].flatMap(([, number]) => parts(number!)))];
  };
  // Up to the next page: one that is drawn without a script of its own has none.
  const ownText = (key: string) => table.split(`'${key}',`)[1]?.split(/\w+\('[A-Z_]+',/)[0] ?? '';
  const pages = Object.entries(NAVIGATION_ROUTES).map(([key, path]) => [path, filesIn(ownText(key), table)]);
  return {pages: Object.fromEntries(pages) as FirstFiles['pages'], user: filesIn(host, host)};
}

/** Where the site keeps a session. */
const SESSION = 'quenmark.auth.access_token';

/** Runs in the page. Whoever has a session is led from the sign-in to the chats, and whoever has none the other way. */
const PRELOADER = `(function (files, pages, user, open, session) {
  var path = location.hash.slice(0, 2) === '#/' ? location.hash.slice(1) : location.pathname;
  path = path.split('?')[0].replace(/\\/+$/, '') || '/login';
  var isUser = false;
  try {
    isUser = !!localStorage.getItem(session);
  } catch (_) {}
  if (isUser && path === '/login') path = '/chat';
  var isOpen = open.indexOf(path) >= 0;
  if (!isUser && !isOpen) path = '/login';
  (pages[path] || []).concat(isUser && !isOpen ? user : []).forEach(function (file) {
    var link = document.createElement('link');
    link.rel = 'preload';
    link.as = 'script';
    link.href = files[file];
    document.head.appendChild(link);
  });
})`;

/** Has the browser make all functions ready while a script is still on its way, and not each when it is first called. */
const READY_AT_ONCE = '//# allFunctionsCalledOnLoad\n';

const firstScripts = (site: string) =>
  [...readFileSync(join(site, 'index.html'), 'utf8').matchAll(/<script src="([^"]+)"/g)].map(
    ([, file]) => file!,
  );

/** What the finished site has a visitor load at first: the scripts of every page, and those of each by its path. */
export function readFirstFiles(site: string): {first: string[]; pages: Record<string, string[]>} {
  const first = firstScripts(site);
  const values = readFileSync(join(site, first.at(-1)!), 'utf8').match(/^\}\)\((.*)\);$/m)?.[1] ?? '[],{}';
  const [files, pages] = JSON.parse(`[${values}]`) as [string[], Record<string, number[]>];
  return {
    first,
    pages: Object.fromEntries(
      Object.entries(pages).map(([path, places]) => [path, places.map(place => files[place]!)]),
    ),
  };
}

/** The calls with which the bundler lets the app begin, behind all modules. */
const BEGINNING = /(?:^__r\(\d+\);\n?)+\s*$/m;

/**
 * Has the app ask for all scripts of the page's path as it begins, instead of one after the other once it finds that
 * it needs them. Not before: until then the main script needs the whole line itself. The beginning gets a script of
 * its own: when browsers note where a request comes from, they read the whole script again that makes it.
 */
export function preloadPages(site: string): void {
  const scripts = firstScripts(site).map(file => join(site, file));
  const found = findFirstFiles(scripts.map(file => readFileSync(file, 'utf8')).join('\n'));
  if (!found) return;
  // Each name once: they are most of what this adds.
  const files = [...new Set([...Object.values(found.pages).flat(), ...found.user])];
  const placesOf = (names: string[]) => names.map(name => files.indexOf(name));
  const pages = Object.fromEntries(
    Object.entries(found.pages).map(([path, names]) => [path, placesOf(names)]),
  );
  const values = [files, pages, placesOf(found.user), OPEN_PATHS, SESSION].map(value =>
    JSON.stringify(value),
  );
  const main = scripts.at(-1)!;
  const text = readFileSync(main, 'utf8');
  const beginning = `${PRELOADER}(${values.join()});\n${text.match(BEGINNING)![0]}`;
  const start = `${SCRIPTS}start-${hashOf(beginning)}.js`;
  writeFileSync(join(site, start), beginning);
  writeFileSync(main, text.replace(BEGINNING, ''));
  const page = join(site, 'index.html');
  writeFileSync(
    page,
    readFileSync(page, 'utf8').replace('\n</body>', `<script src="${start}" defer></script>\n</body>`),
  );
  for (const file of [...scripts, ...files.map(name => join(site, name))])
    writeFileSync(file, READY_AT_ONCE + readFileSync(file, 'utf8'));
}

import {createHash} from 'node:crypto';
import {readdirSync, readFileSync, rmSync, writeFileSync} from 'node:fs';
import {join} from 'node:path';
import {AUTH_CONFIG, NAVIGATION_ROUTES} from '../src/core/constants.ts';

const SCRIPTS = '/_expo/static/js/web/';

/** What one more file costs whoever loads it, in bytes of script that he would not have needed. */
const REQUEST_COST = 3000;

/** The bundler's lists of the files that a later part of the app needs, each by the part's number. */
const LISTS = /"paths":(\{[^}]*\})/g;

const hashOf = (text: string) => createHash('md5').update(text).digest('hex');

interface Group {
  names: string[];
  size: number;
  /** The lists that name it. */
  users: Set<number>;
}

/** The bytes that joining two groups spares all parts together. */
function gainOf(a: Group, b: Group): number {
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
  const groups = [...texts].flatMap(([name, text]): Group[] => {
    const users = lists.flatMap((list, user) => (list.includes(SCRIPTS + name) ? [user] : []));
    // One that names others gets another name below, and a worker's stands alone.
    const isFixed = text.includes('"paths":') || users.some(user => typeof lists[user] === 'string');
    return isFixed || users.length === 0 ? [] : [{names: [name], size: text.length, users: new Set(users)}];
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

/** The files that each page needs for a visitor without a session, by its path. */
function filesOfPages(bundle: string): Record<string, string[]> {
  // The route table's own module: its pages by their keys, then what its numbers stand for.
  const table = bundle.split('\n').find(line => line.includes("'SHARING_FILE',") && line.includes('d.paths'));
  const numbers = table?.match(/,\d+,(\{"0":\d+.*\})\);$/)?.[1];
  if (!table || !numbers) return {};
  const modules = JSON.parse(numbers) as Record<string, number> & {paths: Record<string, string[]>};
  const pages = Object.entries(NAVIGATION_ROUTES).flatMap(([key, path]) => {
    // Up to the next page: one that is drawn without a script of its own has none.
    const [, load = ''] = table.split(`'${key}',`)[1]?.split('async()=>') ?? [];
    const number = load.match(/\(d\[(\d+)\],d\.paths\)/)?.[1];
    const files = number && modules.paths[modules[number]!];
    return files && AUTH_CONFIG.publicRoutes.some(route => route === path) ? [[path, files] as const] : [];
  });
  return Object.fromEntries(pages);
}

/** Runs in the page. */
const PRELOADER = `(function (pages) {
  var path = location.hash.slice(0, 2) === '#/' ? location.hash.slice(1) : location.pathname;
  (pages[path.split('?')[0].replace(/\\/+$/, '') || '/login'] || []).forEach(function (file) {
    var link = document.createElement('link');
    link.rel = 'preload';
    link.as = 'script';
    link.fetchPriority = 'low';
    link.href = file;
    document.head.appendChild(link);
  });
})`;

/** Has the page ask for its path's scripts beside the first one, which would only ask for them once it runs. */
export function preloadPages(site: string): void {
  const page = join(site, 'index.html');
  const html = readFileSync(page, 'utf8');
  const first = [...html.matchAll(/<script src="([^"]+)"/g)].map(([, file]) =>
    readFileSync(join(site, file!), 'utf8'),
  );
  const pages = filesOfPages(first.join('\n'));
  if (Object.keys(pages).length === 0) return;
  // Behind the first scripts, which are to come first.
  const script = `<script>${PRELOADER}(${JSON.stringify(pages)})</script>`;
  writeFileSync(
    page,
    html.replace('</body>', () => `${script}</body>`),
  );
}

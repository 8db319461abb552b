import {availableParallelism, loadavg} from 'node:os';
import './appModules.ts';
import {isMissed, printFigures, type Figure} from './figures.ts';

/** Each measures one side of the app and gives its figures. */
const SCENARIOS: Record<string, () => Promise<{measure: () => Promise<Figure[]>}>> = {
  core: () => import('./core.ts'),
  stream: () => import('./stream.ts'),
  'chat/opening': () => import('./chat/opening.ts'),
  'chat/piece': () => import('./chat/piece.ts'),
  'chat/scroll': () => import('./chat/scroll.ts'),
  'chat/growth': () => import('./chat/growth.ts'),
  hardTexts: () => import('./hardTexts.ts'),
  lists: () => import('./lists.ts'),
  line: () => import('./line.ts'),
  inquiries: () => import('./inquiries.ts'),
  files: () => import('./files.ts'),
  documents: () => import('./documents.ts'),
  team: () => import('./team.ts'),
  messages: () => import('./messages.ts'),
  bridge: () => import('./bridge.ts'),
  mail: () => import('./mail.ts'),
  web: () => import('./web.ts'),
  firstLoad: () => import('./firstLoad.ts'),
  pageScripts: () => import('./pageScripts.ts'),
};

const wanted = process.argv.slice(2);
/** `chat` stands for all that begins with `chat/`. */
const isNamed = (scenario: string, name: string) => scenario === name || scenario.startsWith(`${name}/`);
const unknown = wanted.filter(name => !Object.keys(SCENARIOS).some(scenario => isNamed(scenario, name)));
if (unknown.length > 0) {
  console.error(`Unknown: ${unknown.join(', ')}. There are: ${Object.keys(SCENARIOS).join(', ')}.`);
  process.exit(2);
}

const figures: Figure[] = [];
const broken: string[] = [];
for (const [name, load] of Object.entries(SCENARIOS)) {
  if (wanted.length > 0 && !wanted.some(one => isNamed(name, one))) continue;
  console.log(`\nMeasuring ${name} …`);
  try {
    const {measure} = await load();
    const own = await measure();
    printFigures(own);
    figures.push(...own);
  } catch (failure) {
    // The other scenarios are still worth their figures.
    console.error(failure);
    broken.push(name);
  }
}

const missed = figures.filter(isMissed).length;
console.log(`\n${missed} of ${figures.length} figures miss their aim by more than the noise.`);
if (broken.length > 0) console.log(`Not measured: ${broken.join(', ')}.`);
const load = loadavg()[0] ?? 0;
if (load > availableParallelism() / 2) {
  console.log(`\nThe machine is busy (load ${load.toFixed(1)}): times are longer than they need to be.`);
}
// A scenario that broke off may have left its browser open.
process.exit(missed === 0 && broken.length === 0 ? 0 : 1);

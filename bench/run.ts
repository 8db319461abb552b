import {availableParallelism, loadavg} from 'node:os';
import './appModules.ts';
import {isMet, printFigures, type Figure} from './figures.ts';

/** Each measures one side of the app and gives its figures. */
const SCENARIOS: Record<string, () => Promise<{measure: () => Promise<Figure[]>}>> = {
  core: () => import('./core.ts'),
  stream: () => import('./stream.ts'),
  chat: () => import('./chat.ts'),
  hardTexts: () => import('./hardTexts.ts'),
  lists: () => import('./lists.ts'),
  inquiries: () => import('./inquiries.ts'),
  files: () => import('./files.ts'),
  documents: () => import('./documents.ts'),
  team: () => import('./team.ts'),
  messages: () => import('./messages.ts'),
  bridge: () => import('./bridge.ts'),
  mail: () => import('./mail.ts'),
  web: () => import('./web.ts'),
  pageScripts: () => import('./pageScripts.ts'),
};

const wanted = process.argv.slice(2);
const unknown = wanted.filter(name => !(name in SCENARIOS));
if (unknown.length > 0) {
  console.error(`Unknown: ${unknown.join(', ')}. There are: ${Object.keys(SCENARIOS).join(', ')}.`);
  process.exit(2);
}

const figures: Figure[] = [];
for (const [name, load] of Object.entries(SCENARIOS)) {
  if (wanted.length > 0 && !wanted.includes(name)) continue;
  console.log(`Measuring ${name} …`);
  const {measure} = await load();
  figures.push(...(await measure()));
}

console.log();
printFigures(figures);
const load = loadavg()[0] ?? 0;
if (load > availableParallelism() / 2) {
  console.log(`\nThe machine is busy (load ${load.toFixed(1)}): times are longer than they need to be.`);
}
process.exitCode = figures.every(isMet) ? 0 : 1;

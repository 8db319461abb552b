import {spawn} from 'node:child_process';
import {mkdtempSync, readFileSync, rmSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {buildApp, type BuildName} from './buildApp.ts';
import {ensureBrowser, ensureOtherBrowsers} from './setup.mjs';

const ROOT = join(import.meta.dirname, '..');

interface Outcome {
  passed: number;
  failed: number;
  /** What the tool printed, shown when something failed or passed only at the second try. */
  output: string;
}

interface JestReport {
  numPassedTests: number;
  numFailedTests: number;
  numRuntimeErrorTestSuites: number;
}

interface WalksReport {
  stats: {expected: number; flaky: number; unexpected: number; skipped: number};
}

function runTool(
  command: string,
  args: string[],
  env: Record<string, string> = {},
): Promise<{code: number; output: string}> {
  return new Promise(resolve => {
    const child = spawn(command, args, {
      cwd: ROOT,
      env: {...process.env, FORCE_COLOR: '0', ...env},
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    child.stdout.on('data', chunk => (output += String(chunk)));
    child.stderr.on('data', chunk => (output += String(chunk)));
    child.on('error', error => resolve({code: 1, output: String(error)}));
    child.on('close', code => resolve({code: code ?? 1, output}));
  });
}

/** A tool that counts as one check: it passes or it does not. */
async function single(command: string, args: string[]): Promise<Outcome> {
  const {code, output} = await runTool(command, args);
  return code === 0 ? {passed: 1, failed: 0, output: ''} : {passed: 0, failed: 1, output};
}

/** Side by side: much of a build runs on one core. */
async function buildAll(names: BuildName[]): Promise<Outcome> {
  const results = await Promise.allSettled(names.map(name => buildApp(name, {quiet: true})));
  const failures = results.flatMap(result => (result.status === 'rejected' ? [String(result.reason)] : []));
  return {passed: names.length - failures.length, failed: failures.length, output: failures.join('\n')};
}

/** Writes a tool's JSON report to a temporary file and reads the counts out of it. */
async function counted<Report>(
  command: string,
  args: (report: string) => string[],
  count: (report: Report) => {passed: number; failed: number; isShaky?: boolean},
  env: (report: string) => Record<string, string> = () => ({}),
): Promise<Outcome> {
  const folder = mkdtempSync(join(tmpdir(), 'checks-'));
  const report = join(folder, 'report.json');
  const {code, output} = await runTool(command, args(report), env(report));
  try {
    const {passed, failed, isShaky} = count(JSON.parse(readFileSync(report, 'utf8')) as Report);
    // A tool may fail as a whole (a broken setting, a leak) while each of its tests passes.
    return {passed, failed: failed || (code === 0 ? 0 : 1), output: code === 0 && !isShaky ? '' : output};
  } catch {
    return {passed: 0, failed: 1, output};
  } finally {
    rmSync(folder, {recursive: true, force: true});
  }
}

type Check = readonly [name: string, check: () => Promise<Outcome>];

const unitTests = () =>
  counted(
    'jest',
    report => ['--silent', '--maxWorkers=60%', '--json', `--outputFile=${report}`],
    (report: JestReport) => ({
      passed: report.numPassedTests,
      failed: report.numFailedTests + report.numRuntimeErrorTestSuites,
    }),
  );

const walks = () =>
  counted(
    'playwright',
    () => ['test', '--config', 'e2e/playwright.config.ts', '--reporter=dot,json'],
    ({stats}: WalksReport) => ({
      passed: stats.expected + stats.flaky,
      failed: stats.unexpected,
      isShaky: stats.flaky > 0,
    }),
    report => ({PLAYWRIGHT_JSON_OUTPUT_NAME: report}),
  );

const WALKS: Check = ['browser walks', walks];

/** The few rules that need the types, and with them a tool of their own. */
const TYPED_LINT = [
  '--type-aware',
  '--allow=all',
  '--deny=typescript/no-floating-promises',
  '--deny=typescript/return-await',
  '--deny=typescript/restrict-plus-operands',
  '--deny=typescript/restrict-template-expressions',
];

/** The checks of one stage run side by side. The walks need the builds, and the machine to themselves. */
const STAGES: Check[][] = [
  [
    ['types', () => single('tsc', ['--noEmit', '-p', '.'])],
    ['pairs of files for phone and browser', () => single('node', ['scripts/checkPairs.ts'])],
    ['exports that nobody uses', () => single('node', ['scripts/checkExports.ts'])],
    ['lint and import cycles', () => single('oxlint', ['--quiet'])],
    ['lint that knows the types', () => single('oxlint', TYPED_LINT)],
    ['format', () => single('prettier', ['--check', '.'])],
    ['order of the folders', () => single('node', ['scripts/checkFolderOrder.ts'])],
    ['native Android project', () => single('node', ['scripts/checkAndroidProject.ts'])],
  ],
  [
    ['unit tests, with the walk on the Android halves', unitTests],
    ['builds: phone app for a browser, web, Android bundle', () => buildAll(['phone', 'web', 'android'])],
  ],
  [
    ['what the oldest browsers lack', () => single('node', ['scripts/checkBrowsers.ts', 'dist/web'])],
    ['what a visitor loads first', () => single('node', ['scripts/checkFirstLoad.ts', 'dist/web'])],
  ],
  [WALKS],
];

const only = process.argv.slice(2);
const isWanted = ([name]: Check) => only.length === 0 || only.some(word => name.includes(word));
if (!STAGES.flat().some(isWanted)) {
  const names = STAGES.flat().map(([name]) => `  ${name}`);
  console.error(`No check has "${only.join('" or "')}" in its name. There are:\n${names.join('\n')}`);
  process.exit(2);
}
if (isWanted(WALKS)) {
  ensureBrowser();
  ensureOtherBrowsers();
}
let passed = 0;
let failed = 0;

async function run([name, check]: Check) {
  const start = Date.now();
  const outcome = await check();
  passed += outcome.passed;
  failed += outcome.failed;
  const seconds = ((Date.now() - start) / 1000).toFixed(0);
  console.log(
    `${outcome.failed ? '✗' : '✓'} ${name}: ${outcome.passed} passed, ${outcome.failed} failed (${seconds} s)`,
  );
  if (outcome.output) console.log(outcome.output);
}

for (const stage of STAGES) await Promise.all(stage.filter(isWanted).map(run));
console.log(`${passed} passed, ${failed} failed`);
process.exit(failed > 0 ? 1 : 0);

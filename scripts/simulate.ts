// Simulates many sessions on a bad network, a share on each core: npm run simulate [-- COUNT [FIRST]]
import {spawn} from 'node:child_process';
import {once} from 'node:events';
import {availableParallelism} from 'node:os';

const [count = 10_000, first = 1] = process.argv.slice(2).map(Number);
const processes = Number(process.env.PROCESSES ?? availableParallelism());
const share = Math.ceil(count / processes);

const startedAt = Date.now();
const codes = await Promise.all(
  Array.from({length: processes}, async (_, place) => {
    const env = {
      ...process.env,
      FIRST_SEED: String(first + place * share),
      SIMULATED_SESSIONS: String(Math.min(share, count - place * share)),
    };
    const args = ['jest', '--silent', '--expand', 'unreliableNetwork'];
    const [code] = await once(spawn('npx', args, {env, stdio: 'inherit'}), 'exit');
    return code as number | null;
  }),
);
console.log(`${count} sessions in ${Math.round((Date.now() - startedAt) / 1000)} s`);
process.exitCode = codes.every(code => code === 0) ? 0 : 1;

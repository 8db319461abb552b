import type {Delay, Delays} from './types.ts';

const longestOf = (delay: Delay) => (typeof delay === 'number' ? delay : delay[1]);

/** Several loads may end too soon, one after the other, and what stands far down takes several fetches. */
const TIMES: Partial<Record<string, number>> = {reload: 8, fetch: 7};

/** What a page under these delays may take longer than the usual one. */
export const slownessOf = (delays: Partial<Delays>): number =>
  Object.entries(delays).reduce((sum, [name, delay]) => sum + longestOf(delay) * (TIMES[name] ?? 1), 0);

/**
 * The page's delays as the environment asks for them, in milliseconds: `INBOX_DELAYS="list=3000 open=500-12000"`.
 * Without it the page is quick.
 */
export function delaysFromEnvironment(setting = process.env.INBOX_DELAYS ?? ''): Partial<Delays> {
  const delays: Record<string, Delay> = {};
  for (const part of setting.split(/\s+/).filter(Boolean)) {
    const [, name, least, most] = /^(\w+)=(\d+)(?:-(\d+))?$/.exec(part) ?? [];
    if (!name) throw new Error(`INBOX_DELAYS: "${part}" is no delay.`);
    delays[name] = most === undefined ? Number(least) : [Number(least), Number(most)];
  }
  return delays as Partial<Delays>;
}

import type {Delay, StandOptions} from './types.ts';

/** From 0 to 1, the same for the same seed. */
export function chances(seed: number): () => number {
  let state = Math.imul(seed + 1, 0x5bd1e995);
  return () => {
    state = Math.imul(state ^ (state >>> 15), 0x2c1b3c6d) + 0x9e3779b9;
    return ((state ^ (state >>> 13)) >>> 0) / 2 ** 32;
  };
}

/** Nobody has seen the real page: it may have any of these habits. */
export function drawHabits(seed: number): Partial<StandOptions> {
  const chance = chances(seed);
  const between = (least: number, most: number) => least + Math.floor(chance() * (most - least + 1));
  const oneOf = <Item>(...items: Item[]): Item => items[Math.floor(chance() * items.length)]!;
  const either = () => oneOf(true, false);
  return {
    seed,
    rowsAtOnce: between(10, 50),
    messagesAtOnce: between(10, 30),
    fetch: [100, between(200, 5000)],
    older: [100, between(200, 5000)],
    opens: oneOf('whole', 'asKept', 'newestFirst'),
    sync: [300, between(500, 5000)],
    drawsEmoji: either(),
    shortensLinks: either(),
    setsBlanks: either(),
    shufflesRows: either(),
    blink: oneOf<Delay>(0, [2000, 9000]),
    ...oneOf<Partial<StandOptions>>(
      {post: [100, 600]},
      {post: [500, 20_000]},
      {post: [500, 20_000], postsLate: true},
      {post: 0, temporaryId: [500, 5000]},
    ),
    mark: oneOf<Delay>(0, [0, 1000]),
  };
}

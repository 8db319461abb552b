import {FIRST_GREETING, nextGreeting} from './greeting';

const times = (count: number, delay: number) => Array<number>(count).fill(delay);
const runOf = (length: number) => [...times(length, 150), 2000, ...times(length, 100), 0];

it('types each text, rests, deletes it and goes on to the other', () => {
  let greeting = FIRST_GREETING;
  const delays: number[] = [];
  // Twelve characters of the first text, eight of the second.
  for (let step = 0; step < 12 + 1 + 12 + 1 + 8 + 1 + 8 + 1; step += 1) {
    const next = nextGreeting(greeting);
    delays.push(next.delayMs);
    greeting = next.greeting;
  }
  expect(greeting).toEqual(FIRST_GREETING);
  expect(delays).toEqual([...runOf(12), ...runOf(8)]);
});

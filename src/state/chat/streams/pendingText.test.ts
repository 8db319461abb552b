import {createPendingText} from './pendingText';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it.each([
  ['a quick device keeps the beat', 5, 80, 80],
  ['a slow one gets a rest', 12, 95, 105],
  ['text keeps appearing on the slowest', 500, 140, 140],
])('%s', (_rule, drawingMs, leastMs, mostMs) => {
  let spentMs = 0;
  jest.spyOn(performance, 'now').mockImplementation(() => Date.now() + spentMs);
  let writtenAt = 0;
  const pending = createPendingText(() => {
    writtenAt = Date.now();
    spentMs += drawingMs;
  });

  let askedAt = 0;
  for (let beat = 0; beat < 30; beat++) {
    askedAt = Date.now();
    pending.add({type: 'f', mid: 1, v: '字'.repeat(100)});
    jest.runAllTimers();
  }
  expect(writtenAt - askedAt).toBeGreaterThanOrEqual(leastMs);
  expect(writtenAt - askedAt).toBeLessThanOrEqual(mostMs);
});

it('writes the first words of an answer at once, and what follows in beats', () => {
  const written: string[] = [];
  const pending = createPendingText(pieces => written.push(pieces.map(({v}) => v).join('')));
  const add = (v: string, waitMs: number) => {
    pending.add({type: 'f', mid: 1, v});
    jest.advanceTimersByTime(waitMs);
  };
  add('球', 0);
  expect(written).toEqual(['球']);
  add('阀', 40);
  add('德', 39);
  expect(written).toEqual(['球']);
  add('国', 1);
  expect(written).toEqual(['球', '阀德国']);
});

it('shows in steps what has piled up', () => {
  const written: number[] = [];
  const pending = createPendingText(pieces => written.push(pieces.map(({v}) => v).join('').length));
  for (let piece = 0; piece < 40; piece++) pending.add({type: 'f', mid: 1, v: '字'.repeat(10)});
  jest.advanceTimersByTime(10);
  expect(written).toEqual([140, 240, 20]);
});

it('leaves no short rest of a beat to a frame of its own', () => {
  const written: number[] = [];
  const pending = createPendingText(pieces => written.push(pieces.map(({v}) => v).join('').length));
  pending.add({type: 'f', mid: 1, v: '球'});
  jest.runAllTimers();
  for (let piece = 0; piece < 11; piece++) pending.add({type: 'f', mid: 1, v: '字'.repeat(24)});
  jest.runAllTimers();
  expect(written).toEqual([1, 264]);
});

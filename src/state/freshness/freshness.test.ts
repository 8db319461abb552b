import {keepFresh, noteShown, tellMoment} from './freshness';

const MINUTE_MS = 60_000;

it.each([
  ['a short look elsewhere', 'returned', {awayMs: 2000}, ['balance', 'ownRecord', 'openChat']],
  [
    'a return after a minute',
    'returned',
    {awayMs: MINUTE_MS},
    ['balance', 'ownRecord', 'openChat', 'customers'],
  ],
  ['a refusal for points', 'pointsRefused', {}, ['balance', 'ownRecord']],
] as const)('%s reads just what may have changed', (_case, moment, details, expected) => {
  const read: string[] = [];
  const stops = (['balance', 'ownRecord', 'openChat', 'customers', 'versions'] as const).map(fact =>
    keepFresh(fact, () => read.push(fact)),
  );
  tellMoment(moment, details);
  expect(read).toEqual(expected);

  stops.forEach(stop => stop());
  tellMoment(moment, details);
  expect(read).toEqual(expected);
});

it('reads what no screen shows once one does', () => {
  const read = jest.fn();
  const stop = keepFresh('chatList', read);
  tellMoment('returned', {awayMs: MINUTE_MS});
  tellMoment('returned', {awayMs: MINUTE_MS});
  expect(read).not.toHaveBeenCalled();
  const leave = noteShown('chatList');
  expect(read).toHaveBeenCalledTimes(1);
  tellMoment('returned', {awayMs: MINUTE_MS});
  expect(read).toHaveBeenCalledTimes(2);
  leave();
  noteShown('chatList')();
  expect(read).toHaveBeenCalledTimes(2);
  stop();
});

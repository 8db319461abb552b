import {keepFresh, tellMoment} from './freshness';

const MINUTE_MS = 60_000;

it.each([
  ['a short look elsewhere', 'returned', {awayMs: 2000}, ['balance', 'openChat']],
  ['a return after a minute', 'returned', {awayMs: MINUTE_MS}, ['balance', 'openChat', 'chatList']],
  ['a refusal for points', 'pointsRefused', {}, ['balance']],
] as const)('%s reads just what may have changed', (_case, moment, details, expected) => {
  const read: string[] = [];
  const stops = (['balance', 'openChat', 'chatList', 'versions'] as const).map(fact =>
    keepFresh(fact, () => read.push(fact)),
  );
  tellMoment(moment, details);
  expect(read).toEqual(expected);

  stops.forEach(stop => stop());
  tellMoment(moment, details);
  expect(read).toEqual(expected);
});

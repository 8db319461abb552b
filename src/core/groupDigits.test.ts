import {groupDigits} from './groupDigits';

it.each([0, -0, 7, 999, 1000, -1000, -123456, 1234567, 0.5, 1234.5678, 999999.9996, 1e15])(
  'writes %d as the engine does',
  value => expect(groupDigits(value)).toBe((value + 0).toLocaleString('en-US')),
);

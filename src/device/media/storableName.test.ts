import {storableName} from './storableName';

it.each([
  ['a usual name', 'Müller 报告.pdf', 'Müller 报告.pdf'],
  ['a name without slashes', '../A\\B.pdf', '.._A_B.pdf'],
  ['as much of a long name as there is room for', `${'报'.repeat(100)}.docx`, `${'报'.repeat(83)}.docx`],
])('stores %s', (_case, name, stored) => {
  expect(storableName(name)).toBe(stored);
});

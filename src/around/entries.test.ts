import * as icons from '@/ui/icons';
import * as controls from './controls';
import * as themed from '@/around/themed/index';

it('gives every name once, since an entry that passes on two of a name offers neither', () => {
  const names = [icons, controls, themed].flatMap(entry => Object.keys(entry));
  expect(names.filter((name, index) => names.indexOf(name) !== index)).toEqual([]);
});

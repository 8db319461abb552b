import {renderHook} from '@testing-library/react-native';
import {useOneOpenRow} from './useOneOpenRow';

it('closes a row when another one opens, not when it opens again', () => {
  const closed: number[] = [];
  const {closeRow, keepOneOpen} = renderHook(useOneOpenRow).result.current;
  for (const id of [1, 1, 2]) keepOneOpen({id}, () => closed.push(id));
  expect(closed).toEqual([1]);
  closeRow();
  closeRow();
  expect(closed).toEqual([1, 2]);
});

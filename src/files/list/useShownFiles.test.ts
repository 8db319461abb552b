import {renderHook} from '@testing-library/react-native';
import type {FileItem} from '@/state/workspace/types';
import {useShownFiles} from './useShownFiles';

it('groups only the newest files for the first frame, and all behind it', () => {
  const files = Array.from(
    {length: 10_000},
    (_, id) => ({id, updated_at: '2026-01-05T08:30:00'}) as FileItem,
  );
  const shown: number[] = [];
  renderHook(() => shown.push(useShownFiles(files, '', 'none').flatMap(({data}) => data).length));
  expect(shown).toEqual([100, 10_000]);
});

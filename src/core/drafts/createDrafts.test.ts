import AsyncStorage from '@react-native-async-storage/async-storage';
import {act, renderHook} from '@testing-library/react-native';
import {AppState} from 'react-native';
import {aText, isRecord} from '@/core/readers';
import {takeOverDevice} from '@/core/session/deviceOwner';
import {createDrafts} from './createDrafts';
import {loadDrafts, saveDrafts} from './keptDrafts';

let mockTellOfOtherTab: (key: string) => Promise<void>;
jest.mock('@/device/browsing/otherTabs', () => ({
  onOtherTabsChange: (listener: typeof mockTellOfOtherTab) => (mockTellOfOtherTab = listener),
}));

const replies = createDrafts('buyer', aText);

/** What the device gives the next run of the app, or another tab of the browser. */
async function signIn(userId: string): Promise<void> {
  await takeOverDevice(userId);
  await loadDrafts(userId);
}

it('keeps drafts for their user alone, over a restart, until they end', async () => {
  await signIn('u1');
  replies.write('b.1', 'Dear Anna');
  replies.write('b.2', 'Hello');
  replies.write('b.2', undefined);
  await saveDrafts();
  await AsyncStorage.setItem('quenmark.user.draft.buyer.odd', '{"value":{"text":1}}');
  await loadDrafts('the same, read anew');
  expect(['b.1', 'b.2', 'odd'].map(replies.read)).toEqual(['Dear Anna', undefined, undefined]);

  await signIn('u2');
  expect(replies.read('b.1')).toBeUndefined();
});

it('draws again for its own draft alone, and writes many changes at once', async () => {
  const written = jest.spyOn(AsyncStorage, 'setItem').mockClear();
  let draws = 0;
  const {result} = renderHook(() => {
    draws++;
    return replies.useDraft(3);
  });
  act(() => replies.write(4, 'else'));
  for (const text of ['a', 'ab', 'abc']) act(() => replies.write(3, text));
  expect([result.current, draws]).toEqual(['abc', 4]);
  await saveDrafts();
  expect(written).toHaveBeenCalledTimes(2);
});

it('writes at once what changes while the app is behind, where Android runs no timer', async () => {
  await signIn('u1');
  jest.useFakeTimers({doNotFake: ['setImmediate']});
  AppState.currentState = 'background';
  replies.write('b.5', 'Dear Anna');
  await new Promise(setImmediate);
  jest.useRealTimers();
  AppState.currentState = 'active';
  await loadDrafts('the same, read anew');
  expect(replies.read('b.5')).toBe('Dear Anna');
});

it('joins what is typed here with what another tab changes in the same draft meanwhile', async () => {
  await signIn('u1');
  const questions = createDrafts('question', value => (isRecord(value) ? value : undefined));
  questions.write(1, {text: 'a', images: ['uploading']});
  await saveDrafts();
  questions.write(1, {...questions.read(1), text: 'ab'});
  const key = 'quenmark.user.draft.question.1';
  await AsyncStorage.setItem(key, '{"value":{"text":"a","images":["stored"]}}');
  await mockTellOfOtherTab(key);
  const joined = {text: 'ab', images: ['stored']};
  expect(questions.read(1)).toEqual(joined);
  await saveDrafts();
  await loadDrafts('the same, read anew');
  expect(questions.read(1)).toEqual(joined);
});

import {waitFor} from '@testing-library/react-native';
import {forgetDrafts, loadDrafts, saveDrafts} from '@/core/drafts/keptDrafts';
import {takeOverDevice} from '@/core/session/deviceOwner';
import {setGlobalToastAdapter} from '@/core/toast';
import {changeComposerDraft, clearComposer, composerDraftOf} from './composerDrafts';
import type {ChatMessage} from './types';
import {createUnsentQuestions, type UnsentQuestion} from './unsentQuestions';

const question = (text: string): UnsentQuestion => ({
  text,
  quotes: [{type: 'company_basic', id: 9, display_name: 'Nordwind'}],
  files: [{key: 'chat-image/u1/12/a.png', mime_type: 'image/png'}],
});

async function signIn(userId: string) {
  await takeOverDevice(userId);
  await loadDrafts(userId);
}

/** The next run of the app. It has only what the device holds. */
async function restart() {
  await saveDrafts();
  await forgetDrafts();
  await loadDrafts('the same');
  return createUnsentQuestions();
}

it('keeps questions over a restart, sent again or not, until the server has spoken, and not for another user', async () => {
  setGlobalToastAdapter({show: () => undefined});
  await signIn('u1');
  for (const text of ['一', '二']) createUnsentQuestions().add(12, question(text), '网络错误');

  expect((await restart()).of(12)).toEqual([question('一'), question('二')]);
  changeComposerDraft(12, () => ({text: '一，改过'}));
  await (await restart()).compare(12, []);
  clearComposer(12);
  const unsent = await restart();
  expect(unsent.of(12)).toEqual([question('一'), question('二')]);
  await unsent.compare(12, []);
  expect((await restart()).of(12)).toEqual([]);

  await signIn('u2');
  expect((await restart()).of(12)).toEqual([]);
});

it('lets go of a restored question that the server had after all, but not for an older one of its text', async () => {
  setGlobalToastAdapter({show: () => undefined});
  await signIn('u3');
  const before = createUnsentQuestions();
  for (const text of ['继续', '报价']) before.add(12, {...question(text), askedAfter: 2}, '网络错误');

  const serverList = ['继续', '你好', '报价'].map(
    (message, at) => ({id: at + 1, type: 'USER', message}) as ChatMessage,
  );
  await (await restart()).compare(12, serverList);
  expect((await restart()).of(12)).toMatchObject([{text: '继续'}]);
});

it('brings back a question whose run was cut off, once the server lacks it or nobody tells', async () => {
  setGlobalToastAdapter({show: () => undefined});
  await signIn('u4');
  clearComposer(12);
  const before = createUnsentQuestions();
  before.noteAsked(12, question('到了'));
  before.noteAsked(12, question('没到'));
  // The clock of the device is far ahead.
  before.noteAsked(15, {...question('第一个'), askedAt: '2026-01-05T08:33:00Z', isFirst: true});
  before.noteAsked(-1, question('新的'));
  // The app ended while this one moved into its new chat.
  for (const chatId of [-1, 13])
    before.noteAsked(chatId, {...question('搬走'), askedAt: '2026-01-05T08:30:00Z'});
  before.noteAsked(12, question('确认了'))();

  const unsent = await restart();
  unsent.restore(-1);
  expect(unsent.of(12)).toEqual([]);
  await unsent.compare(12, [{id: 1, type: 'USER', message: '到了'}]);
  expect(unsent.of(12)).toEqual([question('没到')]);
  const created_at = '2026-01-05T08:30:00Z';
  await unsent.compare(15, [{id: 1, type: 'USER', message: '第一个', created_at}]);
  expect(unsent.of(15)).toEqual([]);
  await waitFor(() => expect(unsent.of(-1)).toEqual([question('新的')]));
  expect([12, -1].map(chatId => composerDraftOf(chatId).text)).toEqual(['没到', '新的']);
});

it('leads a new start to the chat whose first question has yet to arrive, and to no other with a draft', async () => {
  setGlobalToastAdapter({show: () => undefined});
  await signIn('u5');
  const before = createUnsentQuestions();
  changeComposerDraft(14, () => ({text: '还没写完'}));
  // An answer to a question of the assistant was refused there.
  before.add(14, {text: '', quotes: [], files: []}, '小鱼干余额不足');
  expect((await restart()).chatOfFirst()).toBe(-1);
  before.add(13, question('第一个'), '网络错误');
  expect((await restart()).chatOfFirst()).toBe(13);
});

import AsyncStorage from '@react-native-async-storage/async-storage';
import {loadDrafts, saveDrafts} from '@/core/drafts/keptDrafts';
import {
  addToComposer,
  changeComposerDraft,
  composerDraftOf,
  moveNewChatDraft,
  readWriting,
  replaceInComposer,
} from './composerDrafts';
import {NEW_CHAT} from './messages/messageRecords';
import type {ComposerImage} from './writing';

const nordwind = {type: 'company_basic' as const, id: 9, display_name: 'Nordwind'};
const image = (name: string, uploadStatus: ComposerImage['uploadStatus']) => ({
  key: `chat-image/u1/12/${name}`,
  mime_type: 'image/png',
  uri: `blob:${name}`,
  localUri: `blob:${name}`,
  uploadStatus,
});

it('finds text, quotes and pictures again after a new start', async () => {
  addToComposer(12, {text: '问', quotes: [nordwind]});
  changeComposerDraft(12, () => ({
    images: [image('stored.png', 'success'), image('cut off.png', 'uploading')],
  }));
  await saveDrafts();
  await loadDrafts('read anew');

  const {text, quotes, images} = composerDraftOf(12);
  expect([text, quotes]).toEqual(['问', [nordwind]]);
  expect(images).toMatchObject([
    {key: 'chat-image/u1/12/stored.png', uploadStatus: 'success', uri: expect.stringContaining('/public/')},
    {key: 'chat-image/u1/12/cut off.png', uploadStatus: 'uploading', uri: 'blob:cut off.png'},
  ]);
});

it('takes over what earlier versions have kept, and knows its own text again after a new start', async () => {
  const stored = {text: '写信', quotes: [nordwind], images: []};
  await AsyncStorage.setItem('quenmark.user.draft.chat.14', JSON.stringify({value: stored}));
  await loadDrafts('read once');
  expect(composerDraftOf(14)).toEqual({...stored, earlier: []});
  expect(readWriting('Dear Anna')).toEqual({text: 'Dear Anna', quotes: [], images: [], earlier: []});

  addToComposer(14, {text: '背调'});
  replaceInComposer(15, {text: '报价'});
  changeComposerDraft(15, () => ({text: '报价 9'}));
  replaceInComposer(15, {text: '交期'});
  await saveDrafts();
  await loadDrafts('read again');
  addToComposer(14, {text: '竞争对手'});
  expect(composerDraftOf(14)).toMatchObject({text: '写信\n竞争对手'});
  expect(composerDraftOf(15)).toMatchObject({text: '交期', earlier: [{text: '报价 9'}]});
});

it('moves what is written in a new chat along when that is created', () => {
  addToComposer(-1, {text: '下一个', quotes: [nordwind]});
  moveNewChatDraft(13);
  expect(composerDraftOf(13)).toMatchObject({text: '下一个', quotes: [nordwind]});
  expect(composerDraftOf(NEW_CHAT)).toMatchObject({text: '', quotes: []});
});

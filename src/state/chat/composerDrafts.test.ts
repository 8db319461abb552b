import AsyncStorage from '@react-native-async-storage/async-storage';
import {loadDrafts, saveDrafts} from '@/core/drafts/keptDrafts';
import {
  addToComposer,
  changeComposerDraft,
  composerDraftOf,
  fetchToComposer,
  moveNewChatDraft,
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

it('shows all that the version before has kept, and knows its own text again after a new start', async () => {
  const acme = {...nordwind, id: 10, display_name: 'Acme'};
  const stored = {
    text: '开发信',
    quotes: [nordwind],
    images: [],
    put: {text: '开发信', quotes: [nordwind], images: []},
    earlier: [{text: '信用如何', quotes: [acme], images: []}],
  };
  await AsyncStorage.setItem('quenmark.user.draft.chat.14', JSON.stringify({value: stored}));
  await loadDrafts('read once');
  expect(composerDraftOf(14)).toMatchObject({text: '信用如何\n开发信', quotes: [acme, nordwind]});

  changeComposerDraft(14, () => ({text: '写信'}));
  addToComposer(14, {text: '背调'});
  await saveDrafts();
  await loadDrafts('read again');
  addToComposer(14, {text: '竞争对手'});
  expect(composerDraftOf(14).text).toBe('写信\n竞争对手');
});

it('puts the next question in the place of the one that was fetched before a new start, pictures included', async () => {
  const files = ['a.png', 'b.png'].map(name => ({key: `chat-image/u1/15/${name}`, mime_type: 'image/png'}));
  changeComposerDraft(15, () => ({images: [image('own.png', 'success')]}));
  fetchToComposer(15, {text: '这是什么', quotes: [nordwind], files});
  expect(composerDraftOf(15).images).toHaveLength(3);
  await saveDrafts();
  await loadDrafts('read after fetching');
  fetchToComposer(15, {text: '信用如何'});
  expect(composerDraftOf(15)).toMatchObject({
    text: '信用如何',
    quotes: [],
    images: [{uri: expect.stringContaining('own.png')}],
  });
});

it('moves what is written in a new chat along when that is created', () => {
  addToComposer(-1, {text: '下一个', quotes: [nordwind]});
  moveNewChatDraft(13);
  expect(composerDraftOf(13)).toMatchObject({text: '下一个', quotes: [nordwind]});
  expect(composerDraftOf(NEW_CHAT)).toMatchObject({text: '', quotes: []});
});

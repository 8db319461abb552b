import {loadDrafts, saveDrafts} from '@/core/drafts/keptDrafts';
import {
  addToComposer,
  changeComposerDraft,
  composerDraftOf,
  moveNewChatDraft,
  type ComposerImage,
} from './composerDrafts';
import {NEW_CHAT} from './messages/messageRecords';

const nordwind = {type: 'company_basic' as const, id: 9, display_name: 'Nordwind'};
const image = (name: string, uploadStatus: ComposerImage['uploadStatus'], uri = `file:///${name}`) => ({
  key: `chat-image/u1/12/${name}`,
  mime_type: 'image/png',
  uri,
  localUri: uri,
  asset: {uri, fileName: name, type: 'image/png', fileSize: 1},
  uploadStatus,
});

it('finds text, quotes and pictures again after a new start, as far as the device still has them', async () => {
  addToComposer(12, {text: '问', quotes: [nordwind]});
  changeComposerDraft(12, () => ({
    images: [
      image('stored.png', 'success', 'blob:1'),
      image('cut off.png', 'uploading'),
      // The page that had the file is gone.
      image('lost.png', 'failed', 'blob:2'),
    ],
  }));
  await saveDrafts();
  await loadDrafts('read anew');

  const {text, quotes, images} = composerDraftOf(12);
  expect([text, quotes]).toEqual(['问', [nordwind]]);
  expect(images).toMatchObject([
    {key: 'chat-image/u1/12/stored.png', uploadStatus: 'success', uri: expect.stringContaining('/public/')},
    {key: 'chat-image/u1/12/cut off.png', uploadStatus: 'failed'},
  ]);
});

it('moves what is written in a new chat along when that is created', () => {
  addToComposer(-1, {text: '下一个', quotes: [nordwind]});
  moveNewChatDraft(13);
  expect(composerDraftOf(13)).toMatchObject({text: '下一个', quotes: [nordwind]});
  expect(composerDraftOf(NEW_CHAT)).toMatchObject({text: '', quotes: []});
});

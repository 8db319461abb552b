import {waitFor} from '@testing-library/react-native';
import {loadDrafts, saveDrafts} from '@/core/drafts/keptDrafts';
import {muteConsole} from '@/testing/muteConsole';
import {signIn, TestServer} from '@/testing/testServer';
import {changeComposerDraft, composerDraftOf} from './composerDrafts';
import type {ComposerImage} from './writing';
import {dropUnfinishedUploads, followUploads} from './imageUploads';

jest.mock('expo-file-system', () => ({
  File: class {
    exists: boolean;
    constructor(uri: string) {
      this.exists = !uri.includes('cleared');
    }
    bytes = async () => new Uint8Array(1);
  },
}));
muteConsole();

const putIn = (chatId: number, name: string, uploadStatus: ComposerImage['uploadStatus']) => {
  const uri = `file:///${name}`;
  const image = {key: `chat-image/u1/${name}`, mime_type: 'image/png', uri, localUri: uri, uploadStatus};
  changeComposerDraft(chatId, ({images}) => ({images: [...images, image]}));
};
const statesIn = (chatId: number) =>
  composerDraftOf(chatId).images.map(({key, uploadStatus}) => `${key.split('/')[2]} ${uploadStatus}`);

it('goes on with the uploads of an earlier run, each in its chat, and drops what the device has lost', async () => {
  await signIn('T1');
  const server = new TestServer();
  putIn(12, 'cut off', 'uploading');
  putIn(12, 'cleared', 'uploading');
  putIn(13, 'failed', 'failed');
  await saveDrafts();
  await loadDrafts('read anew');

  const stop = followUploads();
  await waitFor(() =>
    expect([...statesIn(12), ...statesIn(13)]).toEqual(['cut off success', 'failed success']),
  );
  expect(server.requests).toHaveLength(2);

  server.replyWith({}, 500);
  putIn(12, 'new', 'uploading');
  await waitFor(() => expect(statesIn(12)).toEqual(['cut off success', 'new failed']));
  dropUnfinishedUploads();
  expect(statesIn(12)).toEqual(['cut off success']);

  server.replyWith(() => Promise.reject(new TypeError('Network request failed')));
  putIn(12, 'in a tunnel', 'uploading');
  await waitFor(() => expect(statesIn(12)[1]).toBe('in a tunnel failed'));
  server.replyWith({});
  await waitFor(() => expect(statesIn(12)[1]).toBe('in a tunnel success'), {timeout: 6000});
  stop();
});

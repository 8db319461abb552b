import {recordedAnswer, recordedMessages} from '@/testing/recordedAnswer';
import type {ChatMessage} from '../types';
import {applyStreamEvent, type ChatStreamEvent} from './applyStreamEvent';
import {openEventStream} from './eventStream';

const recording = new TextEncoder().encode(
  recordedAnswer.map((event, id) => `id: ${id}\ndata: ${JSON.stringify(event)}\n\n`).join(''),
);

/** Plays the recording in the given chunks and gives the messages that come of it. */
async function play(chunks: Uint8Array[]): Promise<{messages: ChatMessage[]; lastEventId: string}> {
  let position = 0;
  const reader = {read: async () => ({done: position === chunks.length, value: chunks[position++]})};
  globalThis.fetch = (async () => ({ok: true, body: {getReader: () => reader}})) as unknown as typeof fetch;

  let messages: ChatMessage[] = [];
  let lastId = '';
  await new Promise<void>((resolve, reject) => {
    openEventStream(
      {address: 'http://localhost/chats/7/messages', headers: {}, body: ''},
      {
        onOpen: () => undefined,
        onMessage({data, lastEventId}) {
          lastId = lastEventId;
          messages = applyStreamEvent(messages, JSON.parse(data) as ChatStreamEvent, {chatId: 7});
        },
        onError: reject,
        onException: reject,
        onSilence: () => undefined,
        onEnd: resolve,
      },
    );
  });
  return {messages: messages.map(({actions: _cards, ...message}) => message), lastEventId: lastId};
}

const inChunksOf = (size: number) =>
  Array.from({length: Math.ceil(recording.length / size)}, (_, i) =>
    recording.subarray(i * size, (i + 1) * size),
  );

it('gives the same messages wherever the network cuts the stream', async () => {
  const expected = {messages: recordedMessages(7), lastEventId: String(recordedAnswer.length - 1)};
  for (let cut = 0; cut <= recording.length; cut++) {
    expect(await play([recording.subarray(0, cut), recording.subarray(cut)])).toEqual(expected);
  }
  for (let size = 1; size < recording.length; size++) {
    expect(await play(inChunksOf(size))).toEqual(expected);
  }
});

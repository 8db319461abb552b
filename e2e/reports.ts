import {storeReport} from '../backend/rules/fileStore.ts';
import type {BackendControls} from '../backend/server.ts';

/** The chat's next answer writes this report, under its file of before if there is one. It waits in the middle and at the end. */
export function answerWithReport(
  backend: BackendControls,
  chatId: number,
  name: string,
  text: string,
  {half, end}: {half?: Promise<unknown>; end?: Promise<unknown>} = {},
) {
  backend.scriptAnswer(chatId, {
    steps() {
      const file = storeReport(backend.state, backend.state.chats.get(chatId)!, name, text);
      const middle = text.length >> 1;
      return [
        {event: {type: 't', v: '写报告'}},
        {event: {type: 'rc', v: text.slice(0, middle)}},
        {until: half ?? Promise.resolve()},
        {event: {type: 'rc', v: text.slice(middle)}},
        {event: {type: 'f', v: `${name} 快好了\n\n`}},
        {until: end ?? Promise.resolve()},
        {event: {type: 'rc_done', report_key: file.key, report_name: file.meta.file_name}},
        {event: {type: 'f', v: `${name} 写好了`}},
      ];
    },
  });
}

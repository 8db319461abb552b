import type {ScriptStep} from '../backend/answer/script.ts';
import {storeReport} from '../backend/rules/fileStore.ts';
import type {BackendControls} from '../backend/server.ts';

interface Waits {
  half?: Promise<unknown>;
  end?: Promise<unknown>;
}

/** What an answer sends of a report, under its file of before if there is one. It waits in the middle and at the end. */
export function reportSteps(
  {state}: BackendControls,
  chatId: number,
  name: string,
  text: string,
  {half, end}: Waits = {},
): ScriptStep[] {
  const file = storeReport(state, state.chats.get(chatId)!, name, text);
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
}

/** The chat's next answer writes this report. */
export function answerWithReport(
  backend: BackendControls,
  chatId: number,
  name: string,
  text: string,
  waits?: Waits,
) {
  backend.scriptAnswer(chatId, {steps: () => reportSteps(backend, chatId, name, text, waits)});
}

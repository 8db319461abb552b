import {createRef} from 'react';
import type {HostInstance} from 'react-native';
import type {TextEnd} from './textEnd';

function lastTextIn(box: unknown): Text | undefined {
  let node = box as Node | null;
  while (node?.lastChild) node = node.lastChild;
  return node instanceof Text ? node : undefined;
}

/** A few words cost a fraction of a drawing here: the browser's own text is made longer, and React learns nothing of it. */
export function createTextEnd(): TextEnd {
  const box = createRef<HostInstance>();
  let grown: {text: Text; drawn: string; changes: MutationObserver} | undefined;
  return {
    box,
    add(last, words) {
      const text = lastTextIn(box.current);
      if (!text?.data.endsWith(last)) return false;
      if (grown?.text !== text) {
        grown = {text, drawn: text.data, changes: new MutationObserver(() => undefined)};
        grown.changes.observe(text, {characterData: true});
      }
      text.appendData(words);
      grown.changes.takeRecords();
      return true;
    },
    settle() {
      if (!grown) return;
      const {text, drawn, changes} = grown;
      grown = undefined;
      // React changes a text only where it differs from what React itself has put there last.
      if (changes.takeRecords().length === 0) text.data = drawn;
      changes.disconnect();
    },
  };
}

import {whenIdle} from '@/core/whenIdle';
import {readMarkdown, type ReadMarkdown} from './readMarkdown';

/** What answers are usually made of, cut where a stream might cut it. */
const PIECES = [
  '## 标题\n\n文字',
  '，**重点',
  '**、*数字*、`代号`与[链接',
  '](https://example.com)。\n\n- 一\n- 二\n\n1. 三\n\n',
  '| 甲 | 乙 |\n| --- | ---: |\n| 1',
  ' | 2 |\n\n完',
];
const LATEST_MS = 3000;
const WITHOUT_IDLE_MS = 200;

let rehearsed: ReadMarkdown | undefined;
let nextPiece = 0;

/**
 * The engine compiles the parser and its large patterns at their first use, which would hold up the first words of
 * the first answer. This uses them beforehand, bit by bit while nothing else goes on. Gives what breaks it off.
 */
export function rehearseReading(): () => void {
  let stop: (() => void) | undefined;
  const readOn = () => {
    if (nextPiece === PIECES.length) return;
    const readPiece = () => {
      rehearsed = readMarkdown((rehearsed?.text ?? '') + PIECES[nextPiece++], rehearsed);
      readOn();
    };
    stop = whenIdle(readPiece, LATEST_MS, WITHOUT_IDLE_MS);
  };
  readOn();
  return () => stop?.();
}

import {clamp} from '@/core/clamp';
import {whenIdle} from '@/core/whenIdle';
import type {MessageId} from '../types';
import type {ChatStreamEvent} from './applyStreamEvent';

const STATUS_DELAY_MS = 50;
const TEXT_DELAY_MS = 80;
/** A device that is slow to draw a beat gets this many times as long until the next, up to a limit. */
const REST_PER_WORK = 8;
const LONGEST_DELAY_MS = 140;
/** A beat with no more than these tells nothing about the device. */
const FEW_CHARACTERS = 20;

export type TextPiece = ChatStreamEvent & {type: string; mid: MessageId; v: string};

export type PendingText = ReturnType<typeof createPendingText>;

/**
 * Gathers pieces of text and hands them on together, in the order in which they came. The beat starts with the
 * first piece and is not put off by later ones, so text keeps appearing while more keeps coming.
 */
export function createPendingText(write: (pieces: TextPiece[]) => void) {
  let pieces: TextPiece[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** How long the last few beats kept the thread busy, on average. */
  let drawingMs = 0;
  /** The text that is growing: its message and its kind. */
  let growing = '';

  function flush(): void {
    clearTimeout(timer);
    timer = undefined;
    if (pieces.length === 0) return;
    const written = pieces;
    pieces = [];
    write(written);
  }

  function beat(): void {
    const start = performance.now();
    const isFull = pieces.some(({v}) => v.length > FEW_CHARACTERS);
    flush();
    if (!isFull) return;
    whenIdle(() => (drawingMs = (3 * drawingMs + performance.now() - start) / 4), LONGEST_DELAY_MS, 0);
  }

  return {
    flush,
    add(piece: TextPiece): void {
      const last = pieces.at(-1);
      if (last?.type === piece.type && last.mid === piece.mid) last.v += piece.v;
      else pieces.push({...piece});
      const shortestMs = piece.type === 'i' ? STATUS_DELAY_MS : TEXT_DELAY_MS;
      const restMs = clamp(drawingMs * REST_PER_WORK, shortestMs, LONGEST_DELAY_MS);
      // First words show at once. All that stands around a text is built with them, so they had better be few.
      const text = `${piece.type} ${piece.mid}`;
      const isFirst = text !== growing;
      growing = text;
      timer ??= setTimeout(beat, isFirst ? 0 : restMs);
    },
  };
}

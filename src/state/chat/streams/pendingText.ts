import {clamp} from '@/core/clamp';
import {whenIdle} from '@/core/whenIdle';
import type {MessageId} from '../types';
import type {KnownEvent} from './applyStreamEvent';

const STATUS_DELAY_MS = 50;
const TEXT_DELAY_MS = 80;
/** A device that is slow to draw a beat gets this many times as long until the next, up to a limit. */
const REST_PER_WORK = 8;
const LONGEST_DELAY_MS = 140;
/** A beat with no more than these tells nothing about the device. */
const FEW_CHARACTERS = 20;
/** In characters: a frame with more of them takes long. What has piled up behind a busy thread shows in steps. */
const STEP = 240;
/** What a little more than a step leaves over would cost a frame of its own. */
const WHOLE_BEAT = 360;
/** All that stands around a text is built with its first words. */
const FIRST_STEP = 100;
/** However fast text comes, no more than so many steps lie behind it. */
const MOST_STEPS = 3;

export type TextPiece = KnownEvent & {mid: MessageId; v: string};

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

  /** Hands on all that has come, or as many pieces as make up so many characters. */
  function flush(most = Infinity): number {
    clearTimeout(timer);
    timer = undefined;
    const written: TextPiece[] = [];
    let length = 0;
    let count = 0;
    for (; count < pieces.length && length < most; count++) {
      const piece = pieces[count]!;
      const last = written.at(-1);
      if (last?.type === piece.type && last.mid === piece.mid) last.v += piece.v;
      else written.push({...piece});
      length += piece.v.length;
    }
    pieces = pieces.slice(count);
    if (count > 0) write(written);
    return length;
  }

  function beat(step = STEP): void {
    const start = performance.now();
    const waiting = pieces.reduce((length, {v}) => length + v.length, 0);
    const length = flush(Math.max(step, waiting / MOST_STEPS));
    const isCut = pieces.length > 0;
    if (length <= FEW_CHARACTERS && !isCut) return;
    const goOn = () => {
      drawingMs = (3 * drawingMs + performance.now() - start) / 4;
      if (isCut) beat();
    };
    whenIdle(goOn, LONGEST_DELAY_MS, 0);
  }

  return {
    flush,
    add(piece: TextPiece): void {
      pieces.push(piece);
      const shortestMs = piece.type === 'i' ? STATUS_DELAY_MS : TEXT_DELAY_MS;
      const restMs = clamp(drawingMs * REST_PER_WORK, shortestMs, LONGEST_DELAY_MS);
      // First words show at once.
      const text = `${piece.type} ${piece.mid}`;
      const isFirst = text !== growing;
      growing = text;
      timer ??= isFirst ? setTimeout(beat, 0, FIRST_STEP) : setTimeout(beat, restMs, WHOLE_BEAT);
    },
  };
}

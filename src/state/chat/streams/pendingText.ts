import type {MessageId} from '../types';
import type {ChatStreamEvent} from './applyStreamEvent';

const STATUS_DELAY_MS = 50;
const TEXT_DELAY_MS = 80;

export type TextPiece = ChatStreamEvent & {type: string; mid: MessageId; v: string};

export type PendingText = ReturnType<typeof createPendingText>;

/**
 * Gathers pieces of text and hands them on together, in the order in which they came. The beat starts with the
 * first piece and is not put off by later ones, so text keeps appearing while more keeps coming.
 */
export function createPendingText(write: (pieces: TextPiece[]) => void) {
  let pieces: TextPiece[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  function flush(): void {
    clearTimeout(timer);
    timer = undefined;
    if (pieces.length === 0) return;
    const written = pieces;
    pieces = [];
    write(written);
  }

  return {
    flush,
    add(piece: TextPiece): void {
      const last = pieces.at(-1);
      if (last?.type === piece.type && last.mid === piece.mid) last.v += piece.v;
      else pieces.push({...piece});
      timer ??= setTimeout(flush, piece.type === 'i' ? STATUS_DELAY_MS : TEXT_DELAY_MS);
    },
  };
}

import {clamp} from '@/core/clamp';
import {extractShownActions} from '@/state/chat/actions/messageActions';
import type {ChatMessage, InterruptPayload, MessageAction} from '@/state/chat/types';
import {getStatusRenderedInterruptArrayIndices, hasInterruptResumeValue} from '../interruptTags';

/** A question of the assistant, with its place in the message's list. */
type Interrupt = {type: 'interrupt'; position: number; payload: InterruptPayload};

/** What can stand between the pieces of an answer's text. */
export type AnswerInsert = Interrupt | MessageAction;
export type AnswerPart = {type: 'text'; text: string} | AnswerInsert;

type Anchor = {offset: number; part: AnswerInsert};

/**
 * The questions that the body shows: answered ones at their place in the text, open ones behind everything.
 * Answered ones that the working timeline shows are left out.
 */
function placeInterrupts({interrupts, status}: ChatMessage, length: number) {
  const answered: Anchor[] = [];
  const open: Interrupt[] = [];
  if (!interrupts?.length) return {answered, open};

  const inTimeline = getStatusRenderedInterruptArrayIndices(interrupts, status);
  let offset = 0;
  interrupts.forEach((payload, position) => {
    if (!payload || inTimeline.has(position)) return;
    const part: Interrupt = {type: 'interrupt', position, payload};
    if (!hasInterruptResumeValue(payload)) {
      open.push(part);
      return;
    }
    // Counted from the answered question before it.
    offset = clamp(offset + (Number(payload.start_index) || 0), 0, length);
    answered.push({offset, part});
  });
  return {answered, open};
}

/** Cuts an answer's text where its cards and answered questions belong. Open questions stand behind it all. */
export function cutAnswer(message: ChatMessage): {parts: AnswerPart[]; open: Interrupt[]} {
  const text = message.message ?? '';
  const {answered, open} = placeInterrupts(message, text.length);

  const cards = extractShownActions(message).map((part): Anchor => ({
    offset: clamp(part.index, 0, text.length),
    part,
  }));

  // The order of the list decides among equal offsets.
  const anchors = [...answered, ...cards].sort((a, b) => a.offset - b.offset);

  const parts: AnswerPart[] = [];
  let cut = 0;
  const addTextUpTo = (end: number) => {
    const piece = text.slice(cut, end);
    if (piece) parts.push({type: 'text', text: piece});
    cut = end;
  };
  for (const {offset, part} of anchors) {
    addTextUpTo(offset);
    parts.push(part);
  }
  addTextUpTo(text.length);
  return {parts, open};
}

import type {InterruptPayload} from '@/state/chat/types';

/** Marks in a status text where an answered question stands. The number counts the questions that hold something. */
export const INTERRUPT_TAG_REGEX = /<interrupt\s+index=(\d+)\s*\/>/gi;

export type TagSegment = {kind: 'text'; text: string} | {kind: 'interrupt'; displayIndex: number};

type Interrupts = readonly (InterruptPayload | null)[] | null | undefined;

/** For code around the app. */
export const buildInterruptStatusTag = (displayIndex: number) => `\n<interrupt index=${displayIndex}/>\n`;

// Both readers take every match at once: the shared pattern would keep its place between single steps.
const readTags = (text: string | null | undefined) =>
  [...(text ?? '').matchAll(INTERRUPT_TAG_REGEX)].map(({0: tag, 1: digits, index}) => ({
    index,
    end: index + tag.length,
    displayIndex: Number.parseInt(digits ?? '', 10),
  }));

export function collectInterruptDisplayIndicesFromStatus(status: string | null | undefined): Set<number> {
  return new Set(
    readTags(status)
      .map(({displayIndex}) => displayIndex)
      .filter(Number.isFinite),
  );
}

/** The place in the list of the question that a tag names; null when there is none. */
export function resolveInterruptArrayIndex(interrupts: Interrupts, displayIndex: number): number | null {
  let count = -1;
  const position = (interrupts ?? []).findIndex(entry => entry && ++count === displayIndex);
  return position < 0 ? null : position;
}

/** The user has answered the question. */
export function hasInterruptResumeValue(payload: InterruptPayload): boolean {
  return (payload.resume_value?.type ?? null) !== null;
}

/** The answered questions that the working timeline shows, by their places in the list. */
export function getStatusRenderedInterruptArrayIndices(
  interrupts: Interrupts,
  status: string | null | undefined,
): Set<number> {
  const shown = new Set<number>();
  for (const displayIndex of collectInterruptDisplayIndicesFromStatus(status)) {
    const position = resolveInterruptArrayIndex(interrupts, displayIndex);
    const payload = position === null ? null : interrupts?.[position];
    if (position !== null && payload && hasInterruptResumeValue(payload)) shown.add(position);
  }
  return shown;
}

export function splitTextByInterruptTags(text: string | null | undefined): TagSegment[] {
  if (!text) return [];
  const segments: TagSegment[] = [];
  let cut = 0;
  const addTextUpTo = (end: number) => {
    if (end > cut) segments.push({kind: 'text', text: text.slice(cut, end)});
  };
  for (const {index, end, displayIndex} of readTags(text)) {
    addTextUpTo(index);
    if (Number.isFinite(displayIndex)) segments.push({kind: 'interrupt', displayIndex});
    cut = end;
  }
  addTextUpTo(text.length);
  return segments.length > 0 ? segments : [{kind: 'text', text}];
}

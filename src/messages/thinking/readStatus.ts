import {INTERRUPT_TAG_REGEX, splitTextByInterruptTags} from '../interruptTags';

const FINISHED_MARK = '+++';
const OPENING_TAG = '<ContentMd>';

/**
 * How the server writes an answer's work: steps between lines of "---", each a title and its details; "::" turns
 * the rest of a step into markdown; <ContentMd> holds markdown between the steps; "+++" ends it all.
 */
type StatusTimelineMarkup = string;

export type StatusSegment = {kind: 'timeline'; text: string} | {kind: 'contentMd'; markdown: string};

export interface StatusStep {
  title: string | null;
  details: string[];
  /** Empty without one. */
  markdown: string;
}

/** What the working timeline shows, from the top down. */
export type StatusPart =
  | {kind: 'contentMd'; markdown: string}
  | {kind: 'interrupt'; displayIndex: number}
  | {
      kind: 'step';
      title: string | null;
      /** The newest detail of a step that is under way. */
      liveDetail: string | null;
      markdown: string;
      isCurrent: boolean;
    };

/** Cuts the status into timeline text and blocks of markdown. An open block at the end is still being written. */
export function splitStatusByContentMd(status: StatusTimelineMarkup): StatusSegment[] {
  const segments: StatusSegment[] = [];
  const addTimeline = (text: string) => {
    if (text.trim()) segments.push({kind: 'timeline', text});
  };
  const addMarkdown = (text: string) => {
    if (text.trim()) segments.push({kind: 'contentMd', markdown: text.trim()});
  };

  let end = 0;
  for (const block of status.matchAll(/<ContentMd>([\s\S]*?)<\/ContentMd>/gi)) {
    addTimeline(status.slice(end, block.index));
    addMarkdown(block[1] ?? '');
    end = block.index + block[0].length;
  }
  const open = status.indexOf(OPENING_TAG, end);
  addTimeline(status.slice(end, open < 0 ? undefined : open));
  if (open >= 0) addMarkdown(status.slice(open + OPENING_TAG.length));
  return segments;
}

/** The status as one text, without the signs between its parts. */
export const statusToMarkdown = (status: StatusTimelineMarkup): string =>
  status
    .replace(INTERRUPT_TAG_REGEX, '')
    .replace(/<\/?ContentMd>/gi, '\n')
    .replace(/^[^\S\n]*(?:---|\+\+\+)[^\S\n]*$/gm, '')
    .replace(/^[^\S\n]*::[^\S\n]*/gm, '');

export const splitTimelineSegments = (text: string): string[] =>
  text
    .split(/^[^\S\n]*---[^\S\n]*$/m)
    .map(step => step.trim())
    .filter(Boolean);

/** A line that begins with "::" turns the rest of its step into markdown. */
function readStep(text: string): StatusStep {
  const lines = text
    .split('\n')
    .map(line => line.trim())
    .filter(Boolean);
  const start = lines.findIndex(line => line.startsWith('::'));
  const plain = start < 0 ? lines : lines.slice(0, start);
  const marked =
    start < 0 ? [] : lines.slice(start).map(line => (line.startsWith('::') ? line.slice(2) : line));
  return {
    title: plain[0] ?? null,
    details: plain.slice(1),
    markdown: marked
      .filter(Boolean)
      .map(line => `${line}\n`)
      .join(''),
  };
}

/** Reads the status of an answer. With text in the answer the work is done, and what follows "+++" is not shown. */
export function readStatus(status: StatusTimelineMarkup | undefined, hasAnswerText: boolean) {
  const isFinished = hasAnswerText || status?.trim() === FINISHED_MARK;
  const read = (isFinished ? status?.split(FINISHED_MARK, 1)[0] : status) ?? '';
  const segments = splitStatusByContentMd(read);
  const lastTimeline = segments.findLastIndex(({kind}) => kind === 'timeline');

  const parts = segments.flatMap((segment, segmentIndex): StatusPart[] => {
    const isMarkdown = segment.kind === 'contentMd';
    const pieces = splitTextByInterruptTags(isMarkdown ? segment.markdown : segment.text);
    const lastText = pieces.findLastIndex(piece => piece.kind === 'text' && piece.text.trim());
    return pieces.flatMap((piece, pieceIndex): StatusPart[] => {
      if (piece.kind === 'interrupt') return [piece];
      if (isMarkdown) return piece.text.trim() ? [{kind: 'contentMd', markdown: piece.text}] : [];
      const steps = splitTimelineSegments(piece.text).map(readStep);
      return steps.map(({title, details, markdown}, index) => {
        const isUnderWay = !isFinished && index === steps.length - 1;
        return {
          kind: 'step',
          title,
          markdown,
          liveDetail: (isUnderWay && !markdown && details.at(-1)) || null,
          isCurrent: isUnderWay && segmentIndex === lastTimeline && pieceIndex === lastText,
        };
      });
    });
  });
  return {parts, isFinished: isFinished && segments.length > 0};
}

const IMAGE_MARKER = /!\[[^\]]*\]\(([^)]*)\)/g;

const QUANTITY = '采购数量';
const REQUEST = '详细需求';

/** The addresses of the pictures in a text. */
export const imagesIn = (text?: string | null): string[] =>
  [...(text ?? '').matchAll(IMAGE_MARKER)].map(([, address]) => address!.trim()).filter(Boolean);

/** A text with none of its picture markers, whose addresses are nothing to read or to search. */
export const withoutImages = (text?: string | null): string => (text ?? '').replace(IMAGE_MARKER, '').trim();

export interface CardLine {
  images: string[];
  words: string;
}

export const readLine = (line: string): CardLine =>
  /^https?:\/\/\S+$/i.test(line)
    ? {images: [line], words: ''}
    : {images: imagesIn(line), words: withoutImages(line)};

interface Fact {
  label: string;
  text: string;
}

/**
 * An inquiry from top to bottom: a line for each of the goods, and the facts that the buyer has filled in. Only labels tell
 * the two apart, and all that follows the last label is his letter.
 */
export function readInquiry(lines: readonly string[]): (string | Fact[])[] {
  const parts: (string | Fact[])[] = [];
  for (const line of lines) {
    const last = parts.at(-1);
    const facts = typeof last === 'object' ? last : undefined;
    const fact = facts?.at(-1);
    const isLetter = fact?.label === REQUEST;
    const label = isLetter ? undefined : [QUANTITY, REQUEST].find(name => line.startsWith(name));
    if (label) {
      const next = {label, text: line.slice(label.length).replace(/^[\s:：]+/, '')};
      if (facts) facts.push(next);
      else parts.push([next]);
    } else if (fact && (isLetter || imagesIn(line).length === 0)) fact.text += `\n${line}`;
    else if (line) parts.push(line);
  }
  return parts;
}

/** The page ends a buyer's request with the id of the inquiry. */
export function splitInquiryId(detail: string): {text: string; id?: string} {
  const tail = /\sID:(\S+)\s*$/.exec(detail);
  return tail ? {text: detail.slice(0, tail.index).trim(), id: tail[1]} : {text: detail.trim()};
}

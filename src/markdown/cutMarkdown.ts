const FENCE = /^ {0,3}(?:```|~~~)/gm;

/** Cuts a long text at blank lines into parts that can be read one by one. A block of code stays whole. */
export function cutMarkdown(text: string, length: number): string[] {
  const parts: string[] = [];
  let from = 0;
  while (from < text.length) {
    let end = from;
    let isInCode = false;
    do {
      const start = end;
      const next = text.indexOf('\n\n', isInCode ? end + 1 : from + length);
      end = next < 0 ? text.length : next;
      const fences = text.slice(start, end).match(FENCE)?.length ?? 0;
      isInCode = fences % 2 === 1 ? !isInCode : isInCode;
    } while (isInCode && end < text.length);
    parts.push(text.slice(from, end));
    from = end;
  }
  return parts;
}

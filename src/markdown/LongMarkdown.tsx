import {startTransition, useEffect, useState} from 'react';
import {MarkdownComponents} from './MarkdownComponents';

/** In characters: most texts are shorter and shown whole at once. */
const PORTION = 20_000;

/** Up to the end of a paragraph. */
function beginningOf(text: string, length: number): string {
  const end = text.indexOf('\n\n', length);
  return end < 0 ? text : text.slice(0, end);
}

/** A finished text of any length. Its beginning can be read while the rest is drawn, a portion after each frame. */
export function LongMarkdown({text}: {text: string}) {
  const [length, setLength] = useState(PORTION);
  const shown = beginningOf(text, length);
  const nextLength = shown.length < text.length ? shown.length + PORTION : undefined;

  useEffect(() => {
    if (nextLength === undefined) return;
    const frame = requestAnimationFrame(() => startTransition(() => setLength(nextLength)));
    return () => cancelAnimationFrame(frame);
  }, [nextLength]);

  return <MarkdownComponents content={shown} />;
}

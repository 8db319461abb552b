const UNTITLED = '报告预览';

// In this order: an image holds a link's form, and double marks hold single ones.
const MARKUP: readonly [RegExp, string][] = [
  [/^#{1,6}\s+/, ''],
  [/^>\s?/, ''],
  [/!\[([^\]]*)\]\([^)]*\)/g, '$1'],
  [/\[([^\]]*)\]\([^)]*\)/g, '$1'],
  [/\*\*([^*]+)\*\*/g, '$1'],
  [/__([^_]+)__/g, '$1'],
  [/\*([^*]+)\*/g, '$1'],
  [/_([^_]+)_/g, '$1'],
  [/`([^`]+)`/g, '$1'],
  [/~~([^~]+)~~/g, '$1'],
];

/** A line's words without its markdown. */
export function stripMarkdownLine(line: string): string {
  return MARKUP.reduce((text, [mark, words]) => text.replace(mark, words), line).trim();
}

/** The first line that says something names a report. */
export function getReportPreviewTitleFromMarkdown(
  markdown: string | null | undefined,
  fallback = UNTITLED,
): string {
  // Only the beginning is looked at: a report that is being written asks again with every piece.
  const firstLine = /\S.*/.exec(markdown ?? '')?.[0] ?? '';
  return stripMarkdownLine(firstLine.trim()) || fallback;
}

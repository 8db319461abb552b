/** In this order; each step works on what the one before has left. */
const STEPS: readonly (readonly [RegExp, string])[] = [
  [/^#{1,6}\s+/gm, ''],
  [/\*\*(.*?)\*\*/g, '$1'],
  [/\*(.*?)\*/g, '$1'],
  [/__(.*?)__/g, '$1'],
  [/_(.*?)_/g, '$1'],
  // A word counts as the name of a language only with a line to itself.
  [/```(?:[\w-]+\n)?([\s\S]*?)```/g, '$1'],
  [/`([^`]+)`/g, '$1'],
  [/\[\[[^\]]+\]\]\([^)]*\)/g, ' '],
  [/!\[([^\]]*)\]\([^)]+\)/g, '$1'],
  [/\[[^\]]+\]\([^)]+\)/g, ' '],
  [/^\s*[-*+]\s+/gm, '• '],
  [/^\s*\d+\.\s+/gm, ''],
  [/\n{3,}/g, '\n\n'],
];

/** The words of a markdown text, without its marks and links. */
export const markdownToPlainText = (text: string): string =>
  STEPS.reduce((rest, [mark, replacement]) => rest.replace(mark, replacement), text).trim();

export const escapeHtml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');

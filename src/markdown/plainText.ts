// Every rule passes the text once, however many of its marks stay open. Where a bracket leads nowhere, the
// patterns take in what lies behind it, up to the end if need be, and put it back: no bracket in there could
// lead further.

const URL_CHARACTER = /[\w/.@&=?#%+-]/;
const opensMark = (before: string, after: string) => !URL_CHARACTER.test(before) && /\S/.test(after);
const closesMark = (before: string, after: string) => /\S/.test(before) && !/[\w/@&=%+-]/.test(after);

/** Takes away pairs of underscores around words. Those in addresses and names, as in "unit_price", stay. */
function dropUnderscores(text: string, mark: '_' | '__'): string {
  const dropped: number[] = [];
  let open: number | null = null;
  let end = 0;
  for (const {0: found, index} of text.matchAll(/[\n_]/g)) {
    if (found === '\n') {
      open = null;
      continue;
    }
    if (index < end || !text.startsWith(mark, index)) continue;
    const before = text.charAt(index - 1);
    const after = text.charAt(index + mark.length);
    if (!opensMark(before, after) && !closesMark(before, after)) continue;
    end = index + mark.length;
    if (open !== null && index > open + mark.length) {
      dropped.push(open, index);
      open = null;
    } else open = index;
  }
  let from = 0;
  const kept = dropped.map(index => {
    const part = text.slice(from, index);
    from = index + mark.length;
    return part;
  });
  return kept.join('') + text.slice(from);
}

/** In this order; each step works on what the one before has left. */
const STEPS: readonly ((text: string) => string)[] = [
  text => text.replace(/^#{1,6}\s+/gm, ''),
  text => text.replace(/\*\*(.*?)\*\*/g, '$1'),
  text => text.replace(/\*(.*?)\*/g, '$1'),
  text => dropUnderscores(text, '__'),
  text => dropUnderscores(text, '_'),
  // A word counts as the name of a language only with a line to itself.
  text => text.replace(/```(?:[\w-]*\n)?([\s\S]*?)```/g, '$1'),
  text => text.replace(/`([^`]+)`/g, '$1'),
  // [[1]](address)
  text =>
    text.replace(/\[\[[^\]]+(?:\](?:\](\([^)]*(?:\)|$))?)?|$)/g, (all, target?: string) =>
      target?.endsWith(')') ? ' ' : all,
    ),
  // ![picture](address)
  text =>
    text.replace(/!\[([^\]]*)(?:\](\([^)]+(?:\)|$))?|$)/g, (all, alt: string, target?: string) =>
      target?.endsWith(')') ? alt : all,
    ),
  // [link](address)
  text =>
    text.replace(/\[[^\]]+(?:\](\([^)]+(?:\)|$))?|$)/g, (all, target?: string) =>
      target?.endsWith(')') ? ' ' : all,
    ),
  // List items take the blank lines before them along.
  text => text.replace(/(^|\S[^\S\n]*\n)\s*[-*+]\s+/g, '$1• '),
  text => text.replace(/(^|\S[^\S\n]*\n)\s*\d+\.\s+/g, '$1'),
  text => text.replace(/\n{3,}/g, '\n\n'),
];

/** The words of a markdown text, without its marks and links. */
export const markdownToPlainText = (text: string): string =>
  STEPS.reduce((rest, step) => step(rest), text).trim();

export const escapeHtml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');

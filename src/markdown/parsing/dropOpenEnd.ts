import {dropOpenTag} from './tags';

const FENCE = /^[ \t]*(?:```|~~~)/gm;

/**
 * A line of marks alone: "*" may become a list or bold words, "12" the number of an item, "|--" a table, and "> US"
 * a quotation or an amount.
 */
const MARKS_ALONE = /^[\s>|]*(?:\d{1,9}[.)]?)?[\s*_`~$>|#:-]*(?:>[^a-z\p{Lo}\p{Nd}]{0,6})?$/u;

/** What a line may end in before it can be told what it will be, and what shows of it. */
const OPEN_ENDS: readonly (readonly [end: RegExp, shown: string])[] = [
  [/[*_~`$\\]+$/, ''],
  // A picture shows when it is whole, and so does a source: "20[1" would read "201".
  [/!\[[^\]]*(?:\](?:\([^)]*)?)?$/, ''],
  [/(?:\[(?:\^[^[\]\s]*|\d*)(?:\]{1,2}(?:\([^()[\s]*)?)?)+$/, ''],
  // A link's words show before its address has come.
  [/\[((?:[^[\]]|\[[^[\]]*\])*)(?:\](?:\([^()\s]*)?)?$/, '$1'],
];

/** A growing text without what its end has only just begun. */
export function dropOpenEnd(text: string): string {
  const from = text.lastIndexOf('\n') + 1;
  let line = text.slice(from);
  if (MARKS_ALONE.test(line)) return text.slice(0, from);
  if ((text.match(FENCE)?.length ?? 0) % 2) return text;
  for (const [end, shown] of OPEN_ENDS) line = line.replace(end, shown);
  if (line.includes('<')) line = dropOpenTag(line);
  return text.slice(0, from) + line + (line.split('`').length % 2 ? '' : '`');
}

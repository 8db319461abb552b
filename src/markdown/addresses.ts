import type {StateInline} from 'markdown-it';

/** Up to a blank, "<", "]" or the first Chinese character or mark: "https://a.com，欢迎" ends before the comma. */
const ADDRESS = /[^\s<\]\u2010-\uffff]+/y;
const TRAIL = /[!"'*,.:;?_~]/;

/** Where the address that begins here ends. Marks at its end belong to the sentence. */
function endOfAddress(text: string, start: number): number {
  ADDRESS.lastIndex = start;
  const address = ADDRESS.exec(text)?.[0] ?? '';
  let unopened = address.split(')').length - address.split('(').length;
  for (let length = address.length; ; length--) {
    const last = address.charAt(length - 1);
    if (last === ')' && unopened > 0) unopened--;
    else if (!TRAIL.test(last)) return start + length;
  }
}

/** Reads an address that stands in the text without any marks as a link. */
export function bareAddress(state: StateInline, silent: boolean): boolean {
  const {src, pos, pending, linkLevel} = state;
  if (linkLevel > 0 || !src.startsWith('://', pos)) return false;
  const scheme = /(?:^|[^a-z0-9])(https?)$/i.exec(pending)?.[1];
  if (!scheme || !/[a-z0-9]/i.test(src[pos + 3] ?? '')) return false;
  const start = pos - scheme.length;
  const end = Math.min(endOfAddress(src, start), state.posMax);
  if (end <= pos + 3) return false;
  if (!silent) {
    const address = src.slice(start, end);
    state.pending = pending.slice(0, -scheme.length);
    state.push('link_open', 'a', 1).attrs = [['href', address]];
    state.push('text', '', 0).content = address;
    state.push('link_close', 'a', -1);
  }
  state.pos = end;
  return true;
}

/** Cuts a text at the addresses in it that begin with "www." */
export function splitAtAddresses(text: string): {text: string; isAddress: boolean}[] {
  const parts = [];
  let from = 0;
  for (const match of text.matchAll(/(^|[^a-z0-9./@])www\.(?=[a-z0-9])/gi)) {
    const index = match.index + match[1]!.length;
    if (index < from) continue;
    const end = endOfAddress(text, index);
    parts.push(
      {text: text.slice(from, index), isAddress: false},
      {text: text.slice(index, end), isAddress: true},
    );
    from = end;
  }
  parts.push({text: text.slice(from), isAddress: false});
  return parts;
}

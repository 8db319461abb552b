/** Up to a blank, "<", "]" or the first Chinese character or mark: "https://a.com，欢迎" ends before the comma. */
const ADDRESS = /[^\s<\]\u2010-\uffff]+/y;
const TRAIL = /[!"'*,.:;?_~]/;

const SCHEME = /^(?:[a-z][a-z\d+.-]*:\/\/|(?:mailto|tel|sms|data):|www\.|[#/]|\.\.?\/)/i;
/** "acme.de", "报告.md", "u1/2/report", but not "含税", "5.00", "2024/05/01" or "USD/pc". */
const PATH = /\.[a-z]|[a-z].*\/.+\//i;

/** Whether the text in parentheses behind a bracket leads somewhere, or is a remark. */
export const isAddress = (text: string) => SCHEME.test(text) || PATH.test(text);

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

const LINK_START =
  /(^|[^\w./@+-])(?:https?:\/\/(?=[a-z\d])|www\.(?=[a-z\d])|[a-z\d][\w.+-]*@((?:[a-z\d-]+\.)+[a-z]{2,}))/gi;

/** Cuts a text at the addresses of sites and mailboxes in it. What stands between them has no `url`. */
export function splitAtLinks(text: string): {text: string; url?: string}[] {
  if (!/:\/\/|www\.|@/i.test(text)) return [{text}];
  const parts = [];
  let from = 0;
  for (const match of text.matchAll(LINK_START)) {
    const {0: found, 1: before = '', 2: mailDomain} = match;
    const start = match.index + before.length;
    if (start < from) continue;
    const end = mailDomain ? match.index + found.length : endOfAddress(text, start);
    const address = text.slice(start, end);
    const scheme = mailDomain ? 'mailto:' : /^www\./i.test(address) ? 'https://' : '';
    if (start > from) parts.push({text: text.slice(from, start)});
    parts.push({text: address, url: scheme + address});
    from = end;
  }
  if (from < text.length) parts.push({text: text.slice(from)});
  return parts;
}

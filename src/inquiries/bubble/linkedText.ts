/** Ends at a blank or the first Chinese sign: "https://a.com，欢迎" goes on in Chinese. */
const ADDRESS = /(?:https?:\/\/|www\.)[a-z\d][^\s<>"\u2010-\uffff]*/gi;

export interface TextPart {
  text: string;
  /** Where a press on it leads. */
  address?: string;
}

/** Cuts a text at the web addresses in it. All its signs stay as they were written. */
export function cutAtAddresses(text: string): TextPart[] {
  const parts: TextPart[] = [];
  let from = 0;
  for (const {0: found, index} of text.matchAll(ADDRESS)) {
    // "user.www.example" is part of a word. Marks at the end belong to the sentence, as does a bracket that it opened.
    if (/[\w./@]/.test(text.charAt(index - 1))) continue;
    const address = found.includes('(')
      ? found.replace(/[.,:;?!'*_~]+$/, '')
      : found.replace(/[.,:;?!'*_~)]+$/, '');
    if (index > from) parts.push({text: text.slice(from, index)});
    parts.push({text: address, address: /^www/i.test(address) ? `https://${address}` : address});
    from = index + address.length;
  }
  if (from < text.length) parts.push({text: text.slice(from)});
  return parts;
}

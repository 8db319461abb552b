// A sender is a stranger's text. The obvious patterns for it take quadratic time, so it is searched by hand.

const withoutQuotes = (text: string) => text.replace(/^["']/, '').replace(/["']$/, '').trim();

/** For a list: what stands before a closing "<address>". */
export function getSenderName({from, from_email}: {from: string; from_email: string}): string {
  if (!from) return from_email || 'Unknown';
  const last = from.length - 1;
  const open = from.indexOf('<', Math.max(1, from.lastIndexOf('>', last - 1) + 1));
  const endsInAddress = from.endsWith('>') && open > 0 && open < last - 1;
  return withoutQuotes(endsInAddress ? from.slice(0, open).trimEnd() : from);
}

const isOneLine = (text: string) => !/[\r\n]/.test(text);

/** For an open mail. */
export function splitSender(from: string): {name: string; address: string} {
  const nameEnd = from.indexOf('<', 1);
  const before = from.slice(0, Math.max(0, nameEnd));
  const name = before && isOneLine(before) ? withoutQuotes(before.trimEnd()) : from;

  const open = from.indexOf('<');
  const close = open < 0 ? -1 : from.indexOf('>', open + 2);
  const inside = close < 0 ? '' : from.slice(open + 1, close);
  return {name: name || '未知', address: inside && isOneLine(inside) ? inside : from};
}

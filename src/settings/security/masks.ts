const NOT_BOUND = '未绑定';

/** Keeps the first three and the last two characters. */
const hideMiddle = (text: string) =>
  text.length <= 5 ? text : text.slice(0, 3) + '*'.repeat(text.length - 5) + text.slice(-2);

export function maskPhone(value: string | null | undefined): string {
  return value ? hideMiddle(value.replace(/^\+?86/, '').trim()) : NOT_BOUND;
}

export function maskEmail(value: string | null | undefined): string {
  if (!value) return NOT_BOUND;
  const at = value.indexOf('@');
  return at < 0 ? value : hideMiddle(value.slice(0, at)) + value.slice(at);
}

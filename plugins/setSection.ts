/** Puts lines at the end of a generated file, in place of those that an earlier run has put there under that name. */
export function setSection(text: string, commentMark: '//' | '#', name: string, lines: string): string {
  const [begin, end] = [`${commentMark} begin: ${name}\n`, `${commentMark} end: ${name}\n`];
  const rest = text.replace(new RegExp(`\n${begin}.*?${end}`, 's'), '');
  return `${rest}\n${begin}${lines.trim()}\n${end}`;
}

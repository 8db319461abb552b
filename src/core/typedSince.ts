const lettersOf = (text: string) => text.replace(/\s/g, '');

/**
 * What was typed since a field's text was sent. Before it is emptied, a field may report the sent text once more, with
 * the line break of the Enter key in it or with the next letters, which must not be lost.
 */
export function typedSince(sent: string, reported: string): string {
  if (lettersOf(reported) === lettersOf(sent)) return '';
  let start = 0;
  while (start < sent.length && sent[start] === reported[start]) start++;
  const end = sent.slice(start);
  const isStillThere = reported.length > sent.length && reported.endsWith(end);
  return isStillThere ? reported.slice(start, reported.length - end.length).replace(/^\n/, '') : reported;
}

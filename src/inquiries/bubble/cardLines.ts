const IMAGE_MARKER = /!\[[^\]]*\]\(([^)]*)\)/;

/** The address of the first picture in a line of a card, or the line itself where it is an address. */
export function imageOfLine(line = ''): string {
  const trimmed = line.trim();
  return IMAGE_MARKER.exec(trimmed)?.[1]?.trim() ?? (/^https?:\/\//i.test(trimmed) ? trimmed : '');
}

export const textOfLine = (line = ''): string => line.replace(IMAGE_MARKER, '').trim();

/** A message's text with none of its picture markers, whose addresses are nothing to read or to search. */
export const withoutImages = (text?: string | null): string =>
  (text ?? '').replace(new RegExp(IMAGE_MARKER, 'g'), '').trim();

/** The page runs a label and its value together. */
export const valueOfLine = (line: string, label: string): string =>
  line.startsWith(label) ? line.slice(label.length).trim() : line;

/** The page ends a buyer's request with the id of the inquiry. */
export function splitInquiryId(detail: string): {text: string; id?: string} {
  const tail = /\sID:(\S+)$/.exec(detail);
  return tail ? {text: detail.slice(0, tail.index).trim(), id: tail[1]} : {text: detail};
}

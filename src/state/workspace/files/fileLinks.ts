import type {FileLink} from '../types';

/** Where a link's target starts that ends at `close`: three segments, none empty or holding "^". */
function findTarget(markdown: string, from: number, close: number): number[] {
  const chunk = markdown.slice(from, close);
  const third = chunk.lastIndexOf('/');
  const second = chunk.lastIndexOf('/', third - 1);
  if (third < 1 || second < 1 || third - second < 2 || third === chunk.length - 1) return [];

  const barrier = Math.max(chunk.lastIndexOf('/', second - 1), chunk.lastIndexOf('^'));
  const starts: number[] = [];
  for (
    let open = chunk.indexOf('](', Math.max(0, barrier - 1));
    open !== -1 && open + 2 < second;
    open = chunk.indexOf('](', open + 2)
  ) {
    if (open + 2 > barrier) starts.push(from + open + 2);
  }
  return starts;
}

/**
 * The links of an answer that lead to generated files, whose keys have exactly three segments.
 * It goes from one closing parenthesis to the next, because a pattern that starts at each "["
 * takes a time that grows with the square of a text full of open brackets.
 */
export function extractFilePaths(markdown: string): FileLink[] {
  const links: FileLink[] = [];
  let linkEnd = 0;
  let from = 0;
  for (let close = markdown.indexOf(')'); close !== -1; close = markdown.indexOf(')', from)) {
    for (const start of findTarget(markdown, from, close)) {
      const nameEnd = start - 2;
      const after = Math.max(linkEnd, markdown.lastIndexOf(']', nameEnd - 1) + 1);
      const bracket = markdown.slice(after, nameEnd).indexOf('[');
      const fileName = bracket === -1 ? '' : markdown.slice(after + bracket + 1, nameEnd);
      if (fileName) {
        const fileKey = markdown.slice(start, close);
        links.push({fileName, fileKey, filePath: fileKey});
        linkEnd = close + 1;
        break;
      }
    }
    from = close + 1;
  }
  return links;
}

export interface Line {
  text: string;
  /** 1 to 6 for a heading, 0 for running text. */
  heading: number;
}

/** A markdown text as plain lines, enough to print it. */
export function markdownLines(markdown: string): Line[] {
  return markdown
    .split('\n')
    .filter(line => line.trim() && !/^\s*(\|?[\s:|-]+\|?|```.*)\s*$/.test(line))
    .map(line => {
      const [, marks = '', rest = ''] = /^(#{1,6}\s+)?(.*)$/.exec(line.trim()) ?? [];
      const text = rest
        .replace(/^[-*]\s+/, '• ')
        .replace(/^\||\|$/g, '')
        .replace(/\s*\|\s*/g, '    ')
        .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
        .replace(/\*\*|__|`/g, '')
        .trim();
      return {text, heading: marks.trim().length};
    });
}

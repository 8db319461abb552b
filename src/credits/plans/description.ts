export interface DescriptionSection {
  title: string;
  subtitles: string[];
  /** The bullets. */
  descriptions: string[];
}

export const parseDescriptionLines = (text: string | null | undefined): string[] =>
  (text ?? '')
    .split('\n')
    .map(line => line.trim())
    .filter(Boolean);

/** A line that begins with ">>" is a bullet, one with ">" a subtitle; any other opens a section. */
export function parseDescriptionSections(lines: readonly string[]): DescriptionSection[] {
  const sections: DescriptionSection[] = [];
  for (const line of lines) {
    const mark = /^>>?/.exec(line)?.[0];
    const rest = line.slice(mark?.length).trim();
    if (!mark) sections.push({title: line, subtitles: [], descriptions: []});
    else if (rest) sections.at(-1)?.[mark === '>>' ? 'descriptions' : 'subtitles'].push(rest);
  }
  return sections;
}

import type {RowWindow} from './rowWindow';

/** Some drawn rows, by their places. */
export interface RowSection extends RowWindow {
  /** Its own among the drawn ones, made of the key of the row that it began with. */
  name: string;
}

/**
 * Gives the function that divides the drawn rows, the oldest first. Rows that were first drawn in one go stay
 * together, whatever comes or goes beside them: React passes by a section that has nothing new as by one row.
 */
export function createSections() {
  const names = new Map<string, string>();

  return (keys: readonly string[], drawn: RowWindow): RowSection[] => {
    const sections: RowSection[] = [];
    const given = new Set<string>();
    let wasNew = false;
    for (let place = drawn.to - 1; place >= drawn.from; place--) {
      const key = keys[place]!;
      const known = names.get(key);
      let section = sections.at(-1);
      if (section && (known === undefined ? wasNew : known === section.name)) section.from = place;
      else {
        let name = known ?? key;
        // A row that has come between others, or was moved, divides them.
        while (given.has(name)) name += `/${key}`;
        section = {name, from: place, to: place + 1};
        sections.push(section);
        given.add(name);
      }
      if (known !== section.name) names.set(key, section.name);
      wasNew = known === undefined;
    }
    return sections;
  };
}

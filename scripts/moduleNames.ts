import {readdirSync, readFileSync, rmSync, writeFileSync} from 'node:fs';
import {join} from 'node:path';

/** Where the names are kept: beside the site's folder, which is served. */
export const MODULE_NAMES = '.modules.json';

/** The number that the bundler has given a module, which stands at its end, before what it uses. */
export const numberOf = (module: string): string | undefined =>
  module.match(/^.*,(\d+),(?:\[[\d,]*\]|\{"0":.*\})\);/s)?.[1];

interface SourceMap {
  sections?: {offset: {line: number}; map: {sources: string[]}}[];
}

/**
 * The bundler numbers the modules. Its source maps alone know their files: this keeps the names and drops the maps,
 * which hold the whole source.
 */
export function keepModuleNames(site: string, scripts: string): void {
  const names: Record<string, string> = {};
  const folder = join(site, scripts);
  for (const file of readdirSync(folder).filter(name => name.endsWith('.map'))) {
    const {sections = []} = JSON.parse(readFileSync(join(folder, file), 'utf8')) as SourceMap;
    const script = join(folder, file.slice(0, -'.map'.length));
    const text = readFileSync(script, 'utf8').replace(/^\/\/# (?:sourceMappingURL|debugId)=.*\n?/gm, '');
    const lines = text.split('\n');
    sections.forEach(({offset, map}, place) => {
      const end = sections[place + 1]?.offset.line ?? lines.length;
      const id = numberOf(lines.slice(offset.line, end).join('\n'));
      if (id && map.sources[0]) names[id] = map.sources[0].replace(/^\//, '');
    });
    writeFileSync(script, text);
    rmSync(join(folder, file));
  }
  writeFileSync(site + MODULE_NAMES, JSON.stringify(names));
}

/** Says how the diagram looks, and nothing to its reader. */
const SETTING =
  /^(?:(?:style|classDef|class|linkStyle|click|direction|dateFormat|axisFormat|tickInterval|todayMarker|excludes|includes|weekday|autonumber|activate|deactivate|columns)\b|end$|::|[{}]*$)/;

const ID = '[\\w\\u4e00-\\u9fff]+(?:[-.][\\w\\u4e00-\\u9fff]+)*';
/** What may stand around the text of a step, as in `A[Offer]`, `b{"Sent?"}`, `root((Plan))`. The longer come first. */
const FRAMES = '((( ))) (( )) ([ ]) ( ) [[ ]] [( )] [/ /] [/ \\] [\\ \\] [\\ /] [ ] {{ }} { } > ]'
  .replace(/[^ ]/g, '\\$&')
  .match(/\S+ \S+/g)!
  .map(frame => frame.replace(' ', '(?:\\s*"([^"]*)"\\s*|([^"]+?))'))
  .join('|');
/** A step with its text, or the words on an arrow, which may look like one. */
const STEP = new RegExp(`\\|[^|]*\\||(${ID})(?:${FRAMES})(?::::\\w+)?`, 'g');
const POINT = new RegExp(`^(?:${ID})?(?:${FRAMES})$`);
/** An arrow of any form, with the words on it: `-- yes -->`, `-->|yes|`. */
const ARROW =
  /\s*(?:(?:--|==|-\.)\s*([^-=.>|\s][^>|]*?)\s*)?<?(?:[-=.]+>|[-=]{3,}|-\.+-|--[ox](?=\s)|~{3,})\s*(?:\|([^|]*)\|)?\s*/;
const MESSAGE = /^([^:]+?)\s*(?:<<)?--?(?:>>?|x|\))\s*[+-]?\s*([^:]+?)\s*(?::\s*(.*))?$/;
/** What only opens a part of a talk, or says where a note stands. */
const TALK = /^(?:alt|else|opt|loop|par|and|critical|option|break|(?:box|rect)\b.*|note [^:]+:)(?:\s+|$)/i;

const CHART_WORDS: Readonly<Record<string, string>> = {
  'x-axis': '横轴：',
  'y-axis': '纵轴：',
  'quadrant-1': '右上：',
  'quadrant-2': '左上：',
  'quadrant-3': '左下：',
  'quadrant-4': '右下：',
};
const UNITS: Readonly<Record<string, string>> = {h: ' 小时', d: ' 天', w: ' 周', M: ' 个月', y: ' 年'};

const plain = (text: string): string =>
  text
    .replace(/<br\s*\/?>/gi, ' ')
    .replace(/#quot;/g, '"')
    .replace(/\*\*|`|^\s*"|"\s*$/g, '')
    .trim();

const found = (groups: readonly (string | undefined)[]) =>
  plain(groups.find(text => text !== undefined) ?? '');

function stepWords(lines: readonly string[]): string[] {
  const names = new Map([['[*]', '开始']]);
  const nameOf = (id: string) => names.get(id) ?? plain(id);
  const ways = lines
    .flatMap(line =>
      line
        .replace(/@\{.*?label:\s*("[^"]*").*?\}/g, '[$1]')
        .replace(/^state\s+"(.+)"\s+as\s+(\S+)/, '$2["$1"]')
        .replace(/^(?:subgraph|state)\s+/, '')
        .replace(/^(\S+)\s+\[|\s*\{$/, (all, id?: string) =>
          id && !/[-=]/.test(id) ? `${id}[` : id ? all : '',
        )
        .replace(STEP, (all, id?: string, ...texts: (string | undefined)[]) => {
          if (!id) return all;
          names.set(id, found(texts.slice(0, -2)));
          return id;
        })
        .replace(/:::\w+/g, '')
        .split(';'),
    )
    .map(way => way.trim().split(ARROW));
  const walked = new Set(
    ways.flatMap(way => (way.length > 1 ? way.flatMap(part => part?.split(/\s*&\s*/)) : [])),
  );
  return ways.flatMap(way => {
    // A step that is only named here stands in its place on the way.
    if (way.length === 1 && (!way[0] || walked.has(way[0]))) return [];
    // Between two steps stand the words on the arrow, in one place or the other.
    const words = way.map((part = '', place) => {
      if (place % 3 > 0) return `${place % 3 === 1 ? ' → ' : ''}${part && `（${plain(part)}）`}`;
      const [steps = '', ...said] = part.split(/\s+:\s*|:\s+/);
      const name =
        place > 0 && steps === '[*]'
          ? '结束'
          : steps
              .split(/\s+&\s+/)
              .map(nameOf)
              .join('、');
      return [name, ...said].join('：');
    });
    return words.join('');
  });
}

function talkWords(lines: readonly string[]): string[] {
  const names = new Map<string, string>();
  const nameOf = (id: string) => names.get(id) ?? id;
  return lines.flatMap(line => {
    const [, id, name] = /^(?:create\s+)?(?:participant|actor)\s+(\S+)(?:\s+as\s+(.+))?$/.exec(line) ?? [];
    if (id) names.set(id, plain(name ?? id));
    if (id) return [];
    const [, from, to, said] = MESSAGE.exec(line) ?? [];
    if (from && to) return `${nameOf(from)} → ${nameOf(to)}${said ? `：${plain(said)}` : ''}`;
    return plain(line.replace(TALK, '')) || [];
  });
}

function scheduleWords(lines: readonly string[]): string[] {
  const names = new Map<string, string>();
  return lines.map(line => {
    const [, name = line, dates = ''] = /^(.+?)\s*:\s*(.*)$/.exec(line) ?? [];
    const said = dates.split(/\s*,\s*/).flatMap(part => {
      // What the entry is called by others.
      if (/^[a-z_]\w*$/i.test(part)) names.set(part, name);
      if (!part || names.has(part)) return [];
      return part
        .replace(
          /^after\s+(.+)/,
          (_all, ids: string) =>
            `${ids
              .split(/\s+/)
              .map(id => names.get(id) ?? id)
              .join('、')}之后`,
        )
        .replace(/^([\d.]+)([hdwMy])$/, (_all, count: string, unit: string) => count + UNITS[unit]);
    });
    return [plain(name), ...(said.length > 0 ? [said.join('，')] : [])].join('：');
  });
}

const chartWords = (lines: readonly string[]): string[] =>
  lines.map(line => {
    const [, word = '', rest = line] = /^(x-axis|y-axis|quadrant-[1-4]|bar|line)\s+(.+)/.exec(line) ?? [];
    const said = rest.replace(/\s*-->\s*/g, ' → ').replace(/[[\]"]/g, '');
    return `${CHART_WORDS[word] ?? ''}${said.replace(/\s*:\s*/g, '：')}`;
  });

const listWords = (lines: readonly string[]): string[] =>
  lines.map(line => {
    const point = POINT.exec(line);
    if (point) return found(point.slice(1));
    return line
      .replace(/^\s*:\s*/, '')
      .split(/\s*:\s*/)
      .map(plain)
      .join('：');
  });

/** Of a kind that is not known here, the words without the signs between them. */
const looseWords = (lines: readonly string[]): string[] =>
  lines.flatMap(
    line =>
      line
        .replace(/[^\w\s\u00c0-\uffef.,%$/-]+|--+/g, ' ')
        .replace(/\s+/g, ' ')
        .trim() || [],
  );

const READERS: readonly [kind: RegExp, read: (lines: readonly string[]) => string[]][] = [
  [/^(?:flowchart|graph|stateDiagram)/, stepWords],
  [/^sequenceDiagram/, talkWords],
  [/^gantt/, scheduleWords],
  [/^(?:quadrantChart|xychart)/, chartWords],
  [/^(?:pie|mindmap|timeline|journey)/, listWords],
];

/**
 * What a diagram says, a line for each of its own, for readers that cannot draw it. Nobody is to get its program text.
 */
export function diagramWords(source: string): string[] {
  const [, title, body = ''] =
    /^\s*(?:---\n(?:[^]*?\btitle:\s*(.+))?[^]*?\n---\s*\n)?([^]*)$/.exec(source) ?? [];
  const [first = '', ...others] = body
    .replace(/%%\{[^]*?\}%%|%%.*/g, '')
    .split('\n')
    .map(line => line.trim())
    .filter(Boolean);
  const [kind = ''] = first.split(/[\s;]/);
  const begun = first.slice(kind.length).replace(/^\s*(?:TB|TD|BT|RL|LR|showData|horizontal)?\b[\s;]*/, '');
  const read = READERS.find(([known]) => known.test(kind))?.[1] ?? looseWords;
  const lines = [begun, ...others]
    .filter(line => line && !SETTING.test(line))
    .map(line => (read === stepWords ? line : line.replace(/^(?:title|section)\s+/, '')));
  return [...(title ? [plain(title)] : []), ...read(lines)];
}
